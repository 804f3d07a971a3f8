#pragma once
#include "codec.h"

// Mails and their attachments.
namespace CProto {

}

#pragma once
#include "codec.h"

// Records of the login messages.
namespace CProto {

}

#pragma once
#include "codec.h"

// Dialogs that the server opens, and the command strings of their buttons.
namespace CProto {

}

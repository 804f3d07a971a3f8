#pragma once
#include "codec.h"

// Chat messages of all channels.
namespace CProto {

}

#pragma once
#include "codec.h"

// The item bag and the equipment bag.
namespace CProto {

}

#pragma once
#include "codec.h"

// The arena's prestige shop.
namespace CProto {

}

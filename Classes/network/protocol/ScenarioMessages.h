#pragma once
#include "codec.h"

// Hidden stages of the world map, and drops.
namespace CProto {

}

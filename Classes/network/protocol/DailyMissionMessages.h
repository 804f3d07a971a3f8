#pragma once
#include "codec.h"

// Daily missions and activity tasks.
namespace CProto {

}

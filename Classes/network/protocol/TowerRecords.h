#pragma once
#include "codec.h"

// Records of a run through the tower.
namespace CProto {

}

#pragma once
#include "codec.h"

// Records of a general, the formation and growth.
namespace CProto {

}

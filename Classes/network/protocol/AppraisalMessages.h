#pragma once
#include "codec.h"

// Treasure appraisal.
namespace CProto {

}

#pragma once
#include "codec.h"

// Wandering stages.
namespace CProto {

}

#pragma once
#include "codec.h"

// The world bosses.
namespace CProto {

}

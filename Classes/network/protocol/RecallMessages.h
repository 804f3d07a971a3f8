#pragma once
#include "codec.h"

// Calling lapsed friends back.
namespace CProto {

}

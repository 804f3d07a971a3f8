#pragma once
#include "codec.h"

// Calling, raising and releasing pets.
namespace CProto {

}

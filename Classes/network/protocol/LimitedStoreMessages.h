#pragma once
#include "codec.h"

// The time-limited store.
namespace CProto {

}

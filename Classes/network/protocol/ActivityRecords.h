#pragma once
#include "codec.h"

// Records that the activity messages share.
namespace CProto {

}

#pragma once
#include "codec.h"

// The newbie guide's progress.
namespace CProto {

}

#pragma once
#include "codec.h"

// Divine generals and the treasure bowl.
namespace CProto {

}

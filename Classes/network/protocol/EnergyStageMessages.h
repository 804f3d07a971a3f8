#pragma once
#include "codec.h"

// Earth veins and the trial cave.
namespace CProto {

}

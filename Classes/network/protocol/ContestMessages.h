#pragma once
#include "codec.h"

// The sword contest: rivals, fights, ranking, awards.
namespace CProto {

}

#pragma once
#include "codec.h"

// Other players: their summary and formation.
namespace CProto {

}

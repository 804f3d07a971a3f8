#pragma once
#include "codec.h"

// Outcome and rewards of a battle.
namespace CProto {

}

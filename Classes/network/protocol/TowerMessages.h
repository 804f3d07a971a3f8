#pragma once
#include "codec.h"

// The tower: floors, events, opponents, rewards.
namespace CProto {

}

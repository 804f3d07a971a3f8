#pragma once
#include "codec.h"

// Creating, deleting and naming the player's character.
namespace CProto {

}

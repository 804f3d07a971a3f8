#pragma once
#include "codec.h"

// Which rewards wait for the player.
namespace CProto {

}

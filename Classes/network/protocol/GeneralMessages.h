#pragma once
#include "codec.h"

// The player's generals and their formation.
namespace CProto {

}

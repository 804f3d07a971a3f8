#pragma once
#include "codec.h"

// Titles that the player earned and wears.
namespace CProto {

}

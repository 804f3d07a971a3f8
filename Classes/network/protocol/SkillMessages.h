#pragma once
#include "codec.h"

// The player's skills: list, levels, composing, selling.
namespace CProto {

}

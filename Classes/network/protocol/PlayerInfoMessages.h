#pragma once
#include "codec.h"

// The player's own values, avatar and enchantments.
namespace CProto {

}

#pragma once
#include "codec.h"

// The state of affection, and its mini-games.
namespace CProto {

}

#pragma once
#include "codec.h"

// What the player does with bag entries: use, wear, strengthen, sell, compose.
namespace CProto {

}

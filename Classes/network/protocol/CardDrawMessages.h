#pragma once
#include "codec.h"

// Drawing cards, one or ten at a time.
namespace CProto {

}

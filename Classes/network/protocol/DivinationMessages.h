#pragma once
#include "codec.h"

// Divination and its rewards.
namespace CProto {

}

#pragma once
#include "codec.h"

// The store, the mystic shop and recharge offers.
namespace CProto {

}

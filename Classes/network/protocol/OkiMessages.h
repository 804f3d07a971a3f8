#pragma once
#include "codec.h"

// Honey brewing.
namespace CProto {

}

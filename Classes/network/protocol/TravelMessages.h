#pragma once
#include "codec.h"

// Generals on their travels.
namespace CProto {

}

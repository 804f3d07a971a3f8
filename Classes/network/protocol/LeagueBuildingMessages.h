#pragma once
#include "codec.h"

// A league's buildings, magic tree and store.
namespace CProto {

}

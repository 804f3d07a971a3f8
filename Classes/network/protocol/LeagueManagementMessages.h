#pragma once
#include "codec.h"

// A league's managers, monsters, prayers and attributes.
namespace CProto {

}

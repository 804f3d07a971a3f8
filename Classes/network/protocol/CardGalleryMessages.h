#pragma once
#include "codec.h"

// Awards of the card gallery.
namespace CProto {

}

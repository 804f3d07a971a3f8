#pragma once
#include "codec.h"

// Friends, their notices and presents.
namespace CProto {

}

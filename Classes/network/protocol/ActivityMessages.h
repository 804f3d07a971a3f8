#pragma once
#include "codec.h"

// Running activities and the commands that they share.
namespace CProto {

}

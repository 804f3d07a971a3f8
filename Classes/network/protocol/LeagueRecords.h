#pragma once
#include "codec.h"

// Records that the league messages share.
namespace CProto {

}

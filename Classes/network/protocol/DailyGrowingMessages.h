#pragma once
#include "codec.h"

// The daily growing fund.
namespace CProto {

}

#pragma once
#include "codec.h"

// Tips, awards and result lines that the server shows.
namespace CProto {

}

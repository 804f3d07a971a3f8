#pragma once
#include "codec.h"

// A whole battle as the server computed it, for playback.
namespace CProto {

}

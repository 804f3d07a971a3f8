#pragma once
#include "codec.h"

// Leagues: finding, founding, joining and leaving them, their members.
namespace CProto {

}

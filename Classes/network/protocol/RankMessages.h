#pragma once
#include "codec.h"

// Rankings of players.
namespace CProto {

}

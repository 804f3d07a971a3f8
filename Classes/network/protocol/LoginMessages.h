#pragma once
#include "codec.h"

// Logging in: account, key exchange, choice of a partition, game server.
namespace CProto {

}

#pragma once
#include "codec.h"

// The client's log lines for the server.
namespace CProto {

}

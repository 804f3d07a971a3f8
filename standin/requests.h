#pragma once

namespace standin {

// The commands that clients send.
enum ClientCommand : int {
#define CLIENT(id, name) name = id,
#define SERVER(id, name)
#include "network/protocol/commands.def"
};

}

#pragma once

namespace standin {

// What players' requests are called.
enum ClientCommand : int {
#define CLIENT(id, name) name = id,
#define SERVER(id, name)
#include "network/protocol/commands.def"
};

}

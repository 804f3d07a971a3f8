#pragma once

// What the server sends, by name. A number that isn't in commands.def is none.
enum ServerCommand : unsigned {
#define CLIENT(id, name)
#define SERVER(id, name) name = id,
#include "network/protocol/commands.def"
    kConnectionLost = 65000, // a local packet
};

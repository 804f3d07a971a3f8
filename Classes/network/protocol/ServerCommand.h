#pragma once

// The commands that the server sends. A number that isn't in commands.def has no name.
enum ServerCommand : unsigned {
#define CLIENT(id, name)
#define SERVER(id, name) name = id,
#include "network/protocol/commands.def"
    kConnectionLost = 65000, // a local packet
};

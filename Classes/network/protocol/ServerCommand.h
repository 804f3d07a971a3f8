#pragma once

// The ids of the commands that the server may send.
enum ServerCommand : unsigned {
#define CLIENT(id, name)
#define SERVER(id, name) name = id,
#include "network/protocol/commands.def"
    kConnectionLost = 65000, // not sent by the server: SocketThread reports this when the connection is lost
};

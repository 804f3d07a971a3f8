#pragma once

#include "engine/base/object.h"

// Notified of every reply and push of the server, after the message's own handler has run.
class MDataReceiveHandler : public engine::Delegate {
public:
    virtual int HandelDataReceive(unsigned commandId) = 0; // returns 1 if the listener has reacted to the command
};

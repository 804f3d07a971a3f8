#pragma once

#include "engine/base/object.h"

// Notified of every reply and push of the server, after its manager has handled it. Returns 1 if the command was of
// interest.
class MDataReceiveHandler : public engine::Delegate {
public:
    virtual int HandelDataReceive(unsigned commandId) = 0;
};

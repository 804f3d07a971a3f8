#pragma once

#include "engine/base/object.h"

// Hears of every reply and push of the server, once its manager has taken it. 1: that was for me.
class MDataReceiveHandler : public engine::Delegate {
public:
    virtual int HandelDataReceive(unsigned commandId) = 0;
};

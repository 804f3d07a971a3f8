#pragma once

#include "engine/base/callback.h"

#include <vector>

// An object's delayed calls, in game time. None is made after `cancel` or after the object's destruction, so a call may
// use `this`.
//
//     m_delayedCalls.after(hitTime, [this] { shake(); });
class DelayedCalls {
public:
    DelayedCalls() = default;
    DelayedCalls(const DelayedCalls&) = delete;
    DelayedCalls& operator=(const DelayedCalls&) = delete;
    ~DelayedCalls() { cancel(); }

    void after(float seconds, std::function<void()> action); // 0: in the next frame
    void cancel();
    bool pending() const;

private:
    std::vector<engine::Callback<void(float)>> m_timers;
};

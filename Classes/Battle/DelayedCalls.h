#pragma once

#include "engine/base/callback.h"

#include <vector>

// Calls functions after a delay in game time. An object that has DelayedCalls as a member can pass functions that use
// `this`, because the pending calls are cancelled when the object is destroyed.
//
//     m_delayedCalls.after(hitTime, [this] { shake(); });
class DelayedCalls {
public:
    DelayedCalls() = default;
    DelayedCalls(const DelayedCalls&) = delete;
    DelayedCalls& operator=(const DelayedCalls&) = delete;
    ~DelayedCalls() { cancel(); }

    void after(float seconds, std::function<void()> action); // 0 seconds: in the next frame
    void cancel();
    bool pending() const;

private:
    std::vector<engine::Callback<void(float)>> m_timers;
};

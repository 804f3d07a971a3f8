#pragma once

#include "engine/base/callback.h"

#include <vector>

// Delayed calls that belong to an object, in game time. `cancel` and the object's destruction drop the pending calls,
// so the calls may use `this`.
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

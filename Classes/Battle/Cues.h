#pragma once

#include "engine/base/callback.h"

#include <vector>

// An object's delayed calls, in game time. None is made after `cancel` or after the object's destruction, so a cue may
// use `this`.
//
//     m_cues.after(hitTime, [this] { shake(); });
class Cues {
public:
    Cues() = default;
    Cues(const Cues&) = delete;
    Cues& operator=(const Cues&) = delete;
    ~Cues() { cancel(); }

    void after(float seconds, std::function<void()> deed); // 0: in the next frame
    void cancel();
    bool pending() const;

private:
    std::vector<engine::Callback<void(float)>> m_timers;
};

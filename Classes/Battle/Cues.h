#pragma once

#include "engine/base/callback.h"

#include <vector>

// What its owner will do later, in game time. Nothing of it happens once it's cancelled or the owner is gone, so a cue
// may use `this`.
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

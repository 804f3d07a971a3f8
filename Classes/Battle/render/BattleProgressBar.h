#pragma once

#include "engine/node/node.h"

#include <string>

namespace engine {
class ProgressTimer;
class Sprite;
}

struct BATTLE_PROGRESS_BAR_INIT {
    float percent = 0;
    std::string fill = {}; // fill and background are sprite frames
    std::string background = {};
    float scale = 1; // scale of the fill

    static BATTLE_PROGRESS_BAR_INIT health(float percent) { return { percent, "zdn_xt.png", "zdn_xt_bg.png" }; }
    static BATTLE_PROGRESS_BAR_INIT rescue(float percent) { return { percent, "zdn_yh.png", "zdn_yh_bg.png" }; }
};

// A bar that fills from the left, for health, the rescue gauge and the gauges of a joint attack. Its position is its
// centre.
class BattleProgressBar : public engine::Node {
public:
    // Never null. If a frame is missing, a flaw is logged and that part of the bar is invisible.
    static BattleProgressBar* create(const BATTLE_PROGRESS_BAR_INIT& init)
    {
        return engine::make<BattleProgressBar>(init);
    }
    using Node::init;
    bool init(const BATTLE_PROGRESS_BAR_INIT& init);

    void setPercent(float percent); // the bar waits for 0.2 s, then moves for 0.2 s
    float getPercent() const { return m_percent; } // the value to which the bar moves
    void reset(); // ends the movement: shows the final value immediately
    void setGray(bool gray);

    // Plays a scene file in place of the bar.
    void playCCB(const std::string& file);
    void playFlash() { playCCB("publish/Game/UI/zdn_yh_flash.ccbi"); }
    void playBoon() { playCCB("publish/Game/UI/zdn_yh_boon.ccbi"); }
    void showBar(bool show); // shows or hides the fill and the background

    engine::ProgressTimer* getProgressTimer() const { return m_progressTimer; }
    engine::Sprite* getBG() const { return m_barBG; }

private:
    engine::ProgressTimer* m_progressTimer = nullptr;
    engine::Sprite* m_barBG = nullptr;
    float m_percent = 0;
};

#pragma once

#include "engine/node/node.h"

#include <string>

namespace engine {
class ProgressTimer;
class Sprite;
}

struct BATTLE_PROGRESS_BAR_INIT {
    float percent = 0;
    std::string fill = {}; // frames of the scene's sheets
    std::string background = {};
    float scale = 1; // of the fill

    static BATTLE_PROGRESS_BAR_INIT health(float percent) { return { percent, "zdn_xt.png", "zdn_xt_bg.png" }; }
    static BATTLE_PROGRESS_BAR_INIT rescue(float percent) { return { percent, "zdn_yh.png", "zdn_yh_bg.png" }; }
};

// A bar that fills from the left, centred on its position: health, the rescue gauge, a joint attack's gauges.
class BattleProgressBar : public engine::Node {
public: // nothing in the game uses reset, playCCB, playFlash, playBoon or getBG
    // Never null. If its frames are missing, that's a flaw and the bar is invisible.
    static BattleProgressBar* create(const BATTLE_PROGRESS_BAR_INIT& init)
    {
        return engine::make<BattleProgressBar>(init);
    }
    using Node::init;
    bool init(const BATTLE_PROGRESS_BAR_INIT& init);

    void setPercent(float percent); // the bar starts to move after 0.2 s, and takes another 0.2 s
    float getPercent() const { return m_percent; } // the target value
    void reset(); // jumps to the target value
    void setGray(bool gray);

    // A scene file plays in the bar's place.
    void playCCB(const std::string& file);
    void playFlash() { playCCB("publish/Game/UI/zdn_yh_flash.ccbi"); }
    void playBoon() { playCCB("publish/Game/UI/zdn_yh_boon.ccbi"); }
    void showBar(bool show); // fill and background

    engine::ProgressTimer* getProgressTimer() const { return m_progressTimer; }
    engine::Sprite* getBG() const { return m_barBG; }

private:
    engine::ProgressTimer* m_progressTimer = nullptr;
    engine::Sprite* m_barBG = nullptr;
    float m_percent = 0;
};

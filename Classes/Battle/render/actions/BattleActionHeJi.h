#pragma once

#include "Battle/render/BattleAction.h"
#include "engine/node/node.h"

class BattleCard;
class BattleProgressBar;

// A joint attack. Both sides hop, leap into formation in the middle of the field, and clash once for each of the
// script's joints. Two gauges at the left edge show the strength of the sides. Cards that are struck down fly off the
// screen, the last one in slow motion.
class BattleActionHeJi : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
    void skip() override;

    void setAllPush(float start); // unused; after `play`, pushes both sides a little closer together

private:
    struct Side {
        std::vector<BattleCard*> cards; // the card nearest to the middle is the first
        float way = 0; // 1: the side is above the middle, -1: below
        engine::WeakRef<BattleProgressBar> gauge;
        int strength = 100;
    };

    void setVSBars();
    void removeVSBars();
    void setFallDown(float start);
    // Makes the cards leap into formation, one of each side at a time. Returns the time at which the last two jump.
    float setAllHit(float start);
    void setHitAction(BattleCard& card, engine::Point place, float start);
    // Returns the time at which the clashes end, but without the extra time that the last clash takes.
    float setClashes(const std::vector<BattleScriptJoint>& joints, float start);
    void setVSRates(const BattleScriptJoint& joint, float start);
    void setCollision(float start, bool last, bool ownWins);
    // Removes the card's actor from the battle immediately; the card itself flies away after `start` seconds.
    void setBlowOut(BattleCard& card, float start, bool last);
    void slowDown(BattleCard& card);
    void endSlowMotion();
    void showSpeedOrder(bool show);
    void shakeAfter(float delay, float seconds, float strength);

    BattleScene* m_scene = nullptr;
    Side m_enemy { .cards = {}, .way = 1, .gauge = {} };
    Side m_own { .cards = {}, .way = -1, .gauge = {} };
    engine::WeakRef<engine::Node> m_gauges;
    bool m_slow = false;
};

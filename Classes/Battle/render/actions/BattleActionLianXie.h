#pragma once

#include "Battle/render/BattleAction.h"
#include "engine/node/node.h"

class BattleCard;

// A chain attack. All attackers jump. Then all but the first turn into balls of light and fly into the first attacker,
// who charges up in the dark until lightning strikes. Finally a god appears and hits all victims.
class BattleActionLianXie : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
    void skip() override;

private:
    // The steps of the animation, in order.
    void land(BattleCard& card);
    void flyToLeader(BattleCard& card);
    void arrive(BattleCard& card);
    void darken();
    void chargeUp();
    void strikeLightning();
    void raiseGod();
    void unleash(engine::Node& god);
    void bringCardsBack();

    void returnLeader();

    BattleScene* m_scene = nullptr;
    BattleScript m_script;
    BattleCard* m_leader = nullptr;
    engine::WeakRef<engine::Node> m_leaderGlow;
    engine::WeakRef<engine::Node> m_overlay; // its origin is the middle of the field, as for the cards
    engine::WeakRef<engine::Node> m_darkness;
    float m_flyDelay = 0;
    size_t m_arrivals = 0;
};

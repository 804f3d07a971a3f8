#pragma once

#include "Battle/render/BattleAction.h"
#include "engine/node/node.h"

class BattleCard;

// A chain attack. The attackers jump; all but the first shrink to balls of light and fly into the first, which charges
// up in the dark until lightning strikes. A god rises from it, and all hurt cards are hit.
class BattleActionLianXie : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
    void skip() override;

private:
    // In the order in which they happen.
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
    engine::WeakRef<engine::Node> m_overlay; // (0, 0) is the field's middle, as for the cards
    engine::WeakRef<engine::Node> m_darkness;
    float m_flyDelay = 0;
    size_t m_arrivals = 0;
};

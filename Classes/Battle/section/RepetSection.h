#pragma once

#include "Battle/section/Section.h"
#include "Battle/Slots.h"

#include <vector>

namespace CProto {
struct ProtoBattleFightInfo;
}
namespace engine {
class Action;
}
class BattleActor;

// A wave enters. The player's generals keep their cards if they are already on the field. From the second wave on, the
// enemies leap in from the sides, and the section ends when the last enemy has landed.
class RepetSection : public Section {
public:
    RepetSection(const CProto::ProtoBattleFightInfo& wave, std::vector<BattleGeneralInfo> entering);

    void Prepare() override;
    bool Update() override;
    void DoEnd() override { }
    void HandleForPVP() override;

    // Moves the node off the field at once, and returns the action that brings it back. Returns null if `node` is null.
    static engine::Action* getAction(engine::Node* node, float scale, bool fromLeft, float delay);

private:
    BattleActor* enter(const BattleGeneralInfo& general) const;
    void showOnHud() const;
    void leapIn() const;

    int m_wave; // counted from 1
    Sides m_maps, m_elements;
    std::vector<BattleGeneralInfo> m_entering;
    std::vector<engine::WeakRef<BattleActor>> m_newEnemies;
};

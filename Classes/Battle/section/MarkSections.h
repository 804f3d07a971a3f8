#pragma once

#include "Battle/section/Section.h"
#include "Battle/Slots.h"

#include <vector>

namespace CProto {
struct ProtoBattleAttackOrderInfo;
struct ProtoBattleTurnInfo;
}

// Sections that mark the progress of the battle. Most of them take no time.

// A round begins. The first round of the first wave shows a banner.
class RoundSection : public Section {
public:
    explicit RoundSection(int round);
    ~RoundSection() override;

    void Prepare() override;
    void DoEnd() override;

private:
    void removeBanner();

    int m_round;
    engine::WeakRef<engine::Node> m_banner;
};

// A turn begins, with new values for the rescue gauges.
class TurnSection : public Section {
public:
    explicit TurnSection(const CProto::ProtoBattleTurnInfo& turn);

    void Prepare() override;
    void HandleForPVP() override;

private:
    struct Gauge {
        int slot;
        int rescue;
    };

    int m_turn;
    std::vector<Gauge> m_gauges;
};

// Tells the HUD in which order the actors act.
class HeadArraySection : public Section {
public:
    static constexpr int kMostHeads = 10;

    explicit HeadArraySection(const CProto::ProtoBattleAttackOrderInfo& order);

    void Prepare() override;
    void HandleForPVP() override;
    const std::vector<int>& getOrder() const { return m_slots; }

private:
    std::vector<int> m_slots;
};

// A single combatant appears. Not used so far, since the server's records have no such step.
class AddBattleActorSection : public Section {
public:
    explicit AddBattleActorSection(const BattleGeneralInfo& general);

    void Prepare() override;
    void HandleForPVP() override { m_general.slot = mirroredSlot(m_general.slot); }

private:
    BattleGeneralInfo m_general;
};

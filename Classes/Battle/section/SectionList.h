#pragma once

#include "Battle/section/Section.h"
#include "Battle/Slots.h"
#include "network/protocol/BattleRecordMessages.h"

#include <map>
#include <memory>
#include <vector>

// Splits the record of a battle into sections, in playing order. A SectionList keeps a reference to the record, but the
// sections don't.
//
//     auto sections = SectionList(record, mirrored).cut();
class SectionList {
public:
    using Sections = std::vector<std::unique_ptr<Section>>;

    // `mirrored` swaps the two sides. It's true if the player who watches the battle is on the record's second side.
    SectionList(const CProto::ZQCMD_SC_BATTLESC& record, bool mirrored);

    Sections cut(); // creates and returns the sections
    // Adds a section that shows the skill's title, if the skill has one. Unused, since records have no such step.
    void CreateSkillTipSection(int skillId, int slot);

private:
    void take(const CProto::ProtoBattleFightNode& node);
    void CreateRepetSection(const CProto::ProtoBattleFightInfo& wave);
    void CreateRoundSection(const CProto::ProtoBattleRoundInfo& round);
    void CreateTurnSection(const CProto::ProtoBattleTurnInfo& turn);
    void CreateAttackSection(const CProto::ProtoBattleSkillInfo& step, int index);
    std::vector<BattleGeneralInfo> generalsAt(const CProto::List<uint16_t, uint16_t>& indexes) const;
    template <class Kind, class... Args>
    void PushSection(Args&&... args);

    CProto::eBattleType m_type;
    const CProto::ProtoBattleField& m_field;
    bool m_mirrored;
    // Maps the index of a step to the side of the pet that acts in it. If several pets act, only the first one counts.
    std::map<int, int> m_petCamps;

    Sections m_sections;
    bool m_hasOpening = false;
    // How many waves were created so far, and how many turns in the current wave.
    int m_waves = 0, m_turnsOfWave = 0;
};

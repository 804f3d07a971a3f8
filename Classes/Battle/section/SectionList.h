#pragma once

#include "Battle/section/Section.h"
#include "Battle/Slots.h"
#include "network/protocol/BattleRecordMessages.h"

#include <map>
#include <memory>
#include <vector>

// Splits a record into its sections, in playing order. A SectionList keeps a reference to the record, but the sections
// don't.
//
//     auto sections = SectionList(record, mirrored).cut();
class SectionList {
public: // nothing in the game uses CreateSkillTipSection
    using Sections = std::vector<std::unique_ptr<Section>>;

    // `mirrored` means that the viewer is on the record's second side.
    SectionList(const CProto::ZQCMD_SC_BATTLESC& record, bool mirrored);

    Sections cut(); // returns the sections created so far, followed by those for the record's nodes
    // Does nothing unless the skill has a title; records have no node for this.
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
    std::map<int, int> m_petCamps; // for each step in which a pet acts: the side of the first such pet

    Sections m_sections;
    bool m_hasOpening = false;
    // The numbers of waves, and of turns in the current wave, that were created so far.
    int m_waves = 0, m_turnsOfWave = 0;
};

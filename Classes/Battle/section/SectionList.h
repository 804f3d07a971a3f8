#pragma once

#include "Battle/section/Section.h"
#include "Battle/Slots.h"
#include "network/protocol/BattleRecordMessages.h"

#include <map>
#include <memory>
#include <vector>

// Cuts a record into its sections, in playing order. It refers to the record; the sections don't.
//
//     auto sections = SectionList(record, mirrored).cut();
class SectionList {
public: // nothing in the game uses CreateSkillTipSection
    using Sections = std::vector<std::unique_ptr<Section>>;

    // Mirrored: for a viewer on the record's second side.
    SectionList(const CProto::ZQCMD_SC_BATTLESC& record, bool mirrored);

    Sections cut(); // what was created so far, then all that the record's nodes ask for
    void CreateSkillTipSection(int skillId, int slot); // if the skill has a title. Records have no node for it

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
    std::map<int, int> m_petCamps; // by step: of the first pet that acts in it

    Sections m_sections;
    bool m_hasOpening = false;
    int m_waves = 0, m_turnsOfWave = 0; // so far
};

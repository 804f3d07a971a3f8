// How a battle's record is split into sections.

#include "Battle/Figure.h"
#include "Battle/FirstBattle.h"
#include "Battle/section/AttackSection.h"
#include "Battle/section/BuffSection.h"
#include "Battle/section/JointAttackSection.h"
#include "Battle/section/MarkSections.h"
#include "Battle/section/OpenAnimationSection.h"
#include "Battle/section/RepetSection.h"
#include "Battle/section/SectionList.h"
#include "Battle/section/SkillTipSection.h"
#include "Battle/section/StorySection.h"
#include "Battle/section/SuperAttackSection.h"
#include "Model/battlemap.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/formation/BattleMapManager.h"
#include "ModelManager/skills/SkillManager.h"
#include "tests/battle/battle.h"

#include <typeindex>

using namespace CProto;

namespace {

// Both are ids of skills, but they are cut differently: kCut gives an attack and a buff section,
// and kGodsBlow a single super attack.
constexpr int kCut = 901, kGodsBlow = 993;

// Returns a text with one letter for each section. For a story, it has the story's id in parentheses instead.
std::string spell(const SectionList::Sections& sections)
{
    // The letter is found by the exact type of the section. For a type that isn't listed, at()
    // throws, so a new kind of section needs a letter here before a record with it can be spelled.
    static const std::map<std::type_index, char> kLetters { { typeid(RepetSection), 'W' },
        { typeid(OpenAnimationSection), 'O' }, { typeid(RoundSection), 'R' }, { typeid(TurnSection), 'T' },
        { typeid(HeadArraySection), 'H' }, { typeid(AttackSection), 'a' }, { typeid(BuffSection), 'b' },
        { typeid(SuperAttackSection), 's' }, { typeid(JointAttackSection), 'j' }, { typeid(SkillTipSection), 't' } };
    std::string word;
    for (auto& each : sections) {
        auto& section = *each;
        auto* story = engine::as<StorySection>(&section);
        word += story ? engine::format("(%d)", story->getStoryId()) : std::string(1, kLetters.at(typeid(section)));
    }
    return word;
}

std::string spell(const ZQCMD_SC_BATTLESC& record)
{
    // The false means that the record is cut without swapping the sides.
    return spell(SectionList(record, false).cut());
}

using RecordTest = BattleTest;

}

TEST_F(RecordTest, EachNodeGivesItsSectionsAndOnlyTheFirstRoundAnOpening)
{
    TestRecord record;
    // In the text below, the first round gives OR, and the later ones only R. The first blow gives
    // ab. The second has no skill (-1) and gives just b, and the third gives s.
    record.wave({}).round().turn(1).order({}).blow(kCut, 7, 21, 5).blow(-1, 7, 21, 5).blow(kGodsBlow, 7, 21, 5);
    record.add(ProtoBattleFightNode::jointAttack, record.field.joint_attacks, {}).round(2).wave({}).round();
    EXPECT_EQ(spell(record), "WORTHabbsjRWR");
}

TEST_F(RecordTest, WhatLeadsNowhereIsLeftOut)
{
    for (auto* name : { "Che Lun", "Do Attack", "Che round", "Data Round", "Head Array", "Joint", "skill 123456" })
        expectFlaw(name);
    TestRecord record;
    record.blow(123456, 7, 21, 5).turn(1);
    // Each node points to entry 1 of its list, but the lists have one entry at most, with index 0.
    // All these nodes must be reported and dropped, as must the blow with the unknown skill. Only
    // the valid turn remains.
    for (uint8_t kind = 0; kind <= 6; ++kind)
        record.field.nodes.push_back({ ProtoBattleFightNode::Kind(kind), 1 });
    EXPECT_EQ(spell(record), "T");
}

TEST_F(RecordTest, AStagesStoriesComeBeforeTheirTurnsUntilItIsFinished)
{
    // There is one entry per wave, and its number is the turn before which the story comes,
    // counted from 0. The first wave has 31 before its second turn, the second has none because of
    // the -1, and the third has 33 before its first turn. The fourth has no entry. The turns ahead
    // of the first wave belong to none and get no story.
    results->setStoryInBattle("1|-1|0", "31|32|33");
    TestRecord record;
    record.turn(1).turn(2);
    for (int wave = 0; wave < 4; ++wave)
        record.wave({}).turn(1).turn(2);
    EXPECT_EQ(spell(record), "TTWT(31)TWTTW(33)TTWTT");
    record.type = eBattleType::friendDuel;
    EXPECT_EQ(spell(record), "TTWTTWTTWTTWTT") << "another fight";
    record.type = eBattleType::stage;
    results->setCurStageFinished(true);
    EXPECT_EQ(spell(record), "TTWTTWTTWTTWTT");
}

TEST_F(RecordTest, TheFirstBattleHasItsStories)
{
    // Each line of the expected text holds one turn. These stories belong to the record itself and
    // not to the stage's settings, and so they come between blows, after the mark of their turn.
    EXPECT_EQ(spell(FirstBattle::record()),
        "WORT(3)ababababababababab"
        "T(4)ab"
        "WRT(6)ab(10)ababababab(9)ab(7)ababb"
        "Tababababs"
        "T(8)ab");
}

TEST_F(RecordTest, OnlyASkillWithATitleGetsATip)
{
    TestRecord record;
    // The record is empty, so everything that cut returns comes from the calls below.
    SectionList list(record, false);
    std::string titled;
    for (int id = 0; id < 1000; ++id) {
        list.CreateSkillTipSection(id, 7);
        if (auto* skill = SkillManager::Instance()->getSkillInfoById(id); skill && skill->tiptype() == 1)
            titled += 't';
    }
    EXPECT_EQ(spell(list.cut()), titled);
    // If no skill had a title, both texts would be empty and the comparison would prove nothing.
    EXPECT_FALSE(titled.empty());
}

TEST_F(RecordTest, ASpeedOrderHoldsTenAndIsMirrored)
{
    // Twelve slots are given and the last two, 5 and 6, are dropped. Of the rest, 0 becomes 15 and
    // 29 becomes 14, while -1 and 30 are no slots and stay as they are.
    auto sections = SectionList(TestRecord().order({ 0, 14, 15, 29, -1, 30, 1, 2, 3, 4, 5, 6 }), true).cut();
    EXPECT_EQ(engine::as<HeadArraySection>(sections[0].get())->getOrder(),
        (std::vector { 15, 29, 0, 14, -1, 30, 16, 17, 18, 19 }));
}

TEST_F(RecordTest, TheViewersSideIsLookedForInAsManyCampsAsThereAreWaves)
{
    // With one wave only the first camp is searched, so the viewer in the second camp isn't on the
    // own side. With three waves the second camp is searched as well. Within a camp just the first
    // id counts, which is why { 5, kViewer } gives false. A stage without camps is the viewer's
    // own.
    const struct {
        eBattleType type;
        int waves;
        List<ProtoBattleCampInfo> camps;
        bool own;
    } cases[] = {
        { eBattleType::arena, 1, { { { kViewer } }, { { 5 } } }, true },
        { eBattleType::arena, 1, { { { 5 } }, { { kViewer } } }, false },
        { eBattleType::arena, 3, { { {} }, { { kViewer } } }, true },
        { eBattleType::arena, 3, { { { 5, kViewer } } }, false },
        { eBattleType::stage, 1, {}, true },
    };
    for (auto& [type, waves, camps, own] : cases) {
        TestRecord record(type);
        record.field.camps = camps;
        for (int wave = 0; wave < waves; ++wave)
            record.wave({});
        start(record);
        EXPECT_EQ(movie->isOwnSide(), own) << &type - &cases[0].type;
    }
}

TEST_F(RecordTest, FlagsCountFromTheLastByteAndAreOffBeyondTheFirst)
{
    TestRecord record;
    // Counting starts at the lowest bit of the last byte. 0x0A sets the flags 1 and 3, and 0x01 in
    // the byte before it sets flag 8. Two bytes hold the flags 0 to 15, so 16, 255 and -1 are off.
    record.field.flags = { 0x01, 0x0A };
    start(record);
    EXPECT_TRUE(movie->IsSneakAttack() && movie->GetFlag(3) && movie->GetFlag(8));
    EXPECT_FALSE(movie->CanSkipBattle() || movie->GetFlag(16) || movie->GetFlag(255) || movie->GetFlag(-1));
    record.field.flags = {};
    start(record);
    EXPECT_FALSE(movie->IsSneakAttack());
}

TEST_F(RecordTest, AFigureIsAGeneralsOrAnNpcs)
{
    auto general = Figure::of(95);
    EXPECT_TRUE(general.known && !general.mask.empty() && general.scale == 1 && !general.mirror);
    for (int id = 10001; id <= 10010; ++id) {
        auto& row = *BattleMapManager::Instance()->getNpcInfoByIndex(id);
        auto npc = Figure::of(id);
        EXPECT_EQ(npc.head, "publish/Card/" + row.portrait() + ".png");
        // The ratio is a percentage, and 0 means that none is set: such an NPC is drawn at its
        // full size, with a scale of 1.
        EXPECT_FLOAT_EQ(npc.scale * 100, row.model_ratio() ? float(row.model_ratio()) : 100);
        EXPECT_TRUE(npc.mask.empty());
    }
    // An id that belongs to nobody gives a figure that isn't known and has no model.
    for (int id : { -1, 9999, 99999 })
        EXPECT_TRUE(!Figure::of(id).known && Figure::of(id).model.empty()) << id;
}

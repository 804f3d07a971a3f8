/*
 * Sends SkillManager the messages and tables of a server and checks what it lists, shows, offers
 * and asks for in return. The manager is one shared object that keeps the skills, the sorted rows,
 * the skill in the popup and the chosen materials between calls, so the order of steps matters. An
 * upgrade needs the bag and the skills first, then the target, then the offer of materials, and
 * only then a choice, which the request to the server carries.
 */
#include "Base/TextIds.h"
#include "Framework/Reconnect.h"
#include "Model/skill.dynamic.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/pets/PetRequests.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/ContentKinds.h"
#include "ModelManager/VersionManager.h"
#include "network/protocol/PlayerInfoMessages.h"
#include "network/protocol/ResourceSyncMessages.h"
#include "network/protocol/SkillMessages.h"
#include "tests/generals/roster.h"
#include "tests/pets/pet_test.h"

using namespace CProto;

namespace {
// Some of the bundle's skills and materials. The digits in a name are a skill's grade, or a material's experience.
enum { kTimber1 = 244, kTowel1 = 245, kGoose2 = 232, kRolls3 = 221, kAnvil4 = 212, kPlainBlow = 901, kNoSkill = 9999 };
enum { kPrimer100 = 4441001, kBook500 = 4441002, kTreat100 = 4441011, kTicket = 4445005 };
constexpr int kSomeGeneral = 13;

class SkillsTest : public KeeperTest {
protected:
    // Builds one entry of a skill message. An id of -1 makes it a removal, and a column of -1
    // means that the skill has no place. Index and level must fit in 8 unsigned bits: 200 is
    // possible, 256 would become 0.
    static stSkill skill(int index, int id, int level = 1, int column = -1, int exp = 0)
    {
        stSkill skill;
        skill.index = uint8_t(index);
        skill.id = id;
        skill.level = uint8_t(level);
        skill.position = int16_t(column);
        skill.current.exp = exp;
        return skill;
    }
    void tellSkills(std::initializer_list<stSkill> some)
    {
        tell<ZQCMD_CSC_SKILL_DATASC>([&](auto& list) { list.skills = some; });
    }
    void standInColumn0()
    {
        tellGenerals({ kSomeGeneral });
        giveFormation({ { kSomeGeneral } });
    }
    // Starts from the table that is loaded now, so its rows stay unless `change` clears them.
    // readLocalData then makes the manager read the downloaded result.
    void changeTable(auto change)
    {
        skill::skilllist table;
        ModelParseUtil::loadTable(table);
        change(table);
        download("Skill_General.proto.dat", table);
        skills->readLocalData();
    }
    Numbers sorted() const
    {
        Numbers indexes;
        for (int row = 0; row < skills->getSortSkillItemCount(); ++row) {
            auto* skill = skills->getSortedSkillByIndex(row);
            indexes.push_back(skill ? skill->index() : -1);
        }
        return indexes;
    }
    // A piece identifies one unit of material. For a skill it is the skill's index. For an item it
    // is the place in the bag, counted from 1, times 100, plus the number within the stack: the
    // second unit in place 1 is 101.
    static Numbers pieces(const SkillUpgrade::Materials& materials)
    {
        Numbers all;
        for (auto& material : materials)
            all.push_back(material.id.piece);
        return all;
    }
    // The target has to be set first, because getMaterialList collects the offer for it. The tests
    // read the result later through the getters.
    void upgrade(SkillUpgradeData which)
    {
        skills->setSkillUpgradeData(which);
        skills->getMaterialList();
    }

    SkillManager* skills = SkillManager::Instance();
};

}

TEST_F(SkillsTest, AListAddsChangesAndRemovesByIndex)
{
    auto told = skill(200, kTimber1, 200, -1, 70);
    told.next.limit_level = -1;
    told.current.desc_values = { 5, 6 };
    tell<ZQCMD_CSC_SKILL_DATASC>([&](auto& list) {
        list.version = 4;
        list.second_version = 9;
        list.skills = { skill(3, kGoose2), told, skill(1, kRolls3), skill(8, -1) };
    });
    EXPECT_EQ(VersionManager::Instance()->getVersion_dynamic(kSkillData), 4u);
    EXPECT_EQ(VersionManager::Instance()->getVersion_dynamic(kSkillExtraData), 9u);
    auto* kept = skills->getSkillDataByDynamicIndex(200);
    EXPECT_EQ(std::tuple(kept->level(), kept->upgrade_data().limit_level(), kept->current_data().exp()),
        std::tuple(200, -1, 70));

    // Sorting now fixes the rows as 200, 3, 1. The removal of skill 3 then empties the middle row
    // instead of moving skill 1 up, which sorted() shows as -1.
    skills->sortSkillItems();
    tellSkills({ skill(3, -1), skill(200, kTowel1) });
    ASSERT_EQ(skills->getDynamicDataSize(), 2);
    EXPECT_EQ(skills->getSkillDataByIndex(0)->id(), kTowel1);
    EXPECT_EQ(skills->getSkillDataByIndex(0)->current_data().descvalue_size(), 0);
    EXPECT_EQ(sorted(), (Numbers { 200, -1, 1 })) << "a list that is still open has a gap";
    EXPECT_FALSE(skills->getSortedSkillByIndex(3));
}

// The lists after the reconnect lack skill 1, a pet, a soul and a general. Usually a list removes
// only what it marks with -1, so these would stay if the messages from the user info to the
// correction weren't taken as a full sync.
TEST_F(SkillsTest, AFullSyncAfterAReconnectReplacesEverything)
{
    tellSkills({ skill(1, kTimber1), skill(2, kTowel1) });
    tellPets({ pet(1, 2), pet(2, 4) }, { { 8, 1 }, { 9, 1 } });
    tellGenerals({ kSomeGeneral, kSomeGeneral + 1 });
    reopenScreens();
    tell<ZQCMD_CSC_USERINFO_SYNSC>([](auto& info) { info.present = { 0xff }; });
    tellSkills({ skill(2, kTowel1) });
    tellPets({ pet(2, 4) }, { { 9, 1 } });
    tellGenerals({ kSomeGeneral });
    tell<ZQCMD_NEWBIE_FG_CORRECTIONSC>([](auto&) {});
    EXPECT_EQ(skills->getDynamicDataSize(), 1);
    EXPECT_EQ(pets->getPetGridCnt(), 1);
    EXPECT_EQ(pets->getPetSoulCnt(), 1);
    EXPECT_EQ(GeneralManager::Instance()->getGeneralCount(), 1);
}

// The second list also leaves five skills of grade 1, the one in column 0 included, but skill 4
// only changed and the new skill 5 isn't in the table. The third list swaps skill 4 for skill 6,
// which is new, so the notice appears.
TEST_F(SkillsTest, ANewFifthSkillOfAGradeIsNoticed)
{
    auto* notices = NoticeManager::Instance();
    notices->clearNotice();
    tellSkills(
        { skill(0, kTimber1), skill(1, kTowel1, 1, 0), skill(2, kTowel1), skill(3, kTowel1), skill(4, kGoose2) });
    tellSkills({ skill(4, kTimber1), skill(5, kNoSkill) });
    EXPECT_FALSE(notices->getNoticeByType(kSpareSkills));
    tellSkills({ skill(4, -1), skill(6, kTimber1) });
    EXPECT_TRUE(notices->getNoticeByType(kSpareSkills));
}

// Only skill 0 is worn by somebody. Skill 3 has a column where nobody stands, and skill 4 has
// position 5. The quality list drops skill 3 and keeps 4, while the sold list drops both.
TEST_F(SkillsTest, EachListFiltersWornSkillsInItsOwnWay)
{
    standInColumn0();
    tellSkills({ skill(0, kTimber1, 1, 0), skill(1, kGoose2), skill(2, kTimber1, 3), skill(3, kTimber1, 2, 1),
        skill(4, kTowel1, 9, 5), skill(5, kNoSkill), skill(6, kPlainBlow), skill(7, kRolls3) });
    EXPECT_TRUE(skills->isSkillEquipOn(0));
    EXPECT_FALSE(skills->isSkillEquipOn(3)) << "nobody stands in its column";
    skills->sortSkillItems();
    // Lower grades come first, then higher ids, and the worn skill is last whatever its grade.
    // Skill 5 is missing because the table doesn't know its id.
    EXPECT_EQ(sorted(), (Numbers { 6, 4, 3, 2, 1, 7, 0 }));
    skills->sortSkillItems(std::array { 6, 1 });
    EXPECT_EQ(sorted(), (Numbers { 4, 3, 2, 7, 0 }));
    skills->sortDynamicSkillAtQuality(1, true);
    EXPECT_EQ(sorted(), (Numbers { 6, 4, 2 }));
    EXPECT_EQ(skills->sortSoldSkillItems(), (Numbers { 2, 1, 7 }));
    EXPECT_EQ(skills->getSkillCountById(kTimber1), 1);
    EXPECT_EQ(skills->getSkillCountById(kTowel1), 1);
    EXPECT_EQ(skills->getSkillDataByGrade(1, false).size(), 2u);
    skills->filterSkillDataOfBornSkillID(kSomeGeneral);
    EXPECT_TRUE(skills->getFilterSkillDataByIndex(6));
    EXPECT_FALSE(skills->getFilterSkillDataByIndex(7));
}

TEST_F(SkillsTest, ADescriptionTakesOneToThreeValuesOfItsHolder)
{
    auto three = skill(0, kTimber1), four = skill(1, kTimber1);
    three.current.desc_values = { 1, 2, 3 };
    four.current.desc_values = { 1, 2, 3, 4 };
    tellSkills({ three, four });
    EXPECT_EQ(skills->getSkillShortDesAttPlus("%d %d %d%%", kSkillOfBag, 0), "1 2 3%");
    // Four values are more than a description takes, so the text falls back to 0, as it does for
    // an unknown index.
    EXPECT_EQ(skills->getSkillShortDesAttPlus("%d", kSkillOfBag, 1), "0");
    EXPECT_EQ(skills->getSkillShortDesAttPlus("%d", kSkillOfBag, 77), "0");

    tellGenerals({ kSomeGeneral });
    // The index passed for a born skill or a pet's skill is just 0. The holder comes from the view
    // that was shown last, so the view has to be opened before the text is asked for.
    skills->showMySkillDataView(kRolls3, kBornSkillCell, kSomeGeneral);
    EXPECT_EQ(skills->getSkillShortDesAttPlus("%d %d", kBornSkill, 0), "40 41");
    auto fox = pet(1, 2);
    fox.default_skill.current.desc_values = { 17 };
    tellPets({ fox });
    skills->showMyPetSkillDataView(2, kPetDefaultSkillCell, 2);
    EXPECT_EQ(skills->getSkillShortDesAttPlus("%d", kSkillOfPet, 0), "17");
}

TEST_F(SkillsTest, ThePopupIsToldWhoseSkillItShows)
{
    auto& detail = skills->getSkillDetailViewData();
    openContent(kIconPetSkill, 2);
    EXPECT_EQ(std::tuple(detail.mode, detail.cell, detail.skillId), std::tuple(kSkillOfTable, kPetDefaultSkillCell, 2));
    skills->showOthersSkillDataView(kAnvil4, 6, std::array { 1, 2, 3, 4, 5 });
    EXPECT_EQ(std::tuple(detail.mode, detail.cell, detail.level), std::tuple(kOthersSkill, kNoCell, 6));
    EXPECT_EQ(detail.values, (Numbers { 1, 2, 3, 4 }));
    openContent(kIconSkill, kGoose2);
    EXPECT_EQ(std::tuple(detail.skillId, detail.level, detail.values.size()), std::tuple(kGoose2, 1, 0u));
    EXPECT_EQ(game->CurViewID(), kSkillDetailView);
    game->ClosePopup();
    EXPECT_EQ(game->CurViewID(), kHome);

    EXPECT_EQ(skills->getIconFullPath(kGoose2), "publish/Equip/SkillIcon/skill_232.png");
    EXPECT_EQ(skills->getIconFullPath(kNoSkill), "");
    EXPECT_EQ(skills->getElementPath(0), "shuxin_wu.png");
}

TEST_F(SkillsTest, ATracksRowsCountUntilOneIsBeyondThePlayer)
{
    // Rows are read in order until a limit exceeds the player's level, and the last row passed
    // gives the result. With 10, 20, 30 and a player of 25, that is the row of 20, whose level is
    // 20 / 2 = 10. With 30 before 10, a player of 15 already stops at the first row and gets 0.
    for (auto [limits, player, level] :
        { std::tuple { Numbers { 10, 20, 30 }, 25, 10 }, { { 10, 20, 30 }, 9, 0 }, { { 30, 10 }, 15, 0 } }) {
        changeTable([&limits = limits](auto& table) {
            table.clear_skillleveluplist();
            for (int limit : limits) {
                auto* row = table.add_skillleveluplist();
                row->set_id(7);
                row->set_level(uint32_t(limit / 2));
                row->set_levellimit(uint32_t(limit));
            }
        });
        EXPECT_EQ(skills->getLvupByUsrLv(7, player), level);
    }
    game->ReleaseData();
    EXPECT_EQ(skills->getLvupByUsrLv(7, 99), 0);
}

TEST_F(SkillsTest, APushedTableIsMergedOrTakesTheOldOnesPlace)
{
    skill::skilllist news;
    news.add_skillinfolist()->set_id(kNoSkill);
    auto* renamed = news.add_skillinfolist();
    renamed->set_id(kGoose2);
    renamed->set_name("Honk");
    auto push = [this](const std::string& bytes, bool full) {
        ZQCMD_CSC_RESOURCE_SYNSC message;
        message.full = full;
        for (char byte : bytes)
            message.data.push_back(uint8_t(byte));
        skills->parseSkillStaticData(message);
    };
    // Bytes that can't be unpacked must be ignored, even as a full table. Otherwise the merge
    // below would no longer find grade 2.
    push("no stream", true);
    push(pack(news.SerializePartialAsString()), false);
    auto* merged = skills->getSkillInfoById(kGoose2);
    EXPECT_EQ(std::tuple(merged->name(), merged->grade()), std::tuple("Honk", 2));
    EXPECT_TRUE(skills->getSkillInfoById(kNoSkill));
    push(pack(news.SerializePartialAsString()), true);
    EXPECT_FALSE(skills->getSkillInfoById(kTimber1));
    EXPECT_EQ(skills->getSkillInfoById(kGoose2)->grade(), 0);
}

TEST_F(SkillsTest, TheOfferDependsOnWhoseSkillIsFed)
{
    standInColumn0();
    tellBag({ { kPrimer100, 2 }, { kTicket, 5 }, { kBook500, 1 }, { kTreat100, 60000 } });
    tellSkills({ skill(0, kTimber1, 1, 0), skill(1, kGoose2), skill(2, kAnvil4, 2, -1, 30), skill(3, kTowel1) });

    upgrade({ kSkillOfBag, -1, 1 });
    // The book in place 3 is worth the most and comes first, then the two primers of place 1.
    // Ticket and treats aren't offered. Skill 0 is worn and skill 1 is the target, so only skills
    // 2 and 3 remain.
    EXPECT_EQ(pieces(skills->getMaterialList_item()), (Numbers { 300, 100, 101 }));
    EXPECT_EQ(pieces(skills->getMaterialList_skill()), (Numbers { 2, 3 }));
    // A skill is worth 50 for each grade plus the experience it has gathered, here 230.
    EXPECT_EQ(skills->getMaterialList_skill()[0].exp, 4 * 50 + 30);
    upgrade({ kBornSkill, kSomeGeneral, 1 });
    EXPECT_EQ(pieces(skills->getMaterialList_skill()), (Numbers { 2, 1, 3 }));
    upgrade({ kSkillOfPet, 2, 2 });
    // A pet is offered only treats, and at most 100 units of the 60000: pieces 400 to 499.
    EXPECT_EQ(skills->getMaterialListCount(), 100);
    EXPECT_EQ(skills->getMaterialList_item().back().id, (TUnionID { 4, kTreat100, 499 }));
}

TEST_F(SkillsTest, TheChoiceGoesToTheServerInItsOrder)
{
    tellBag({ { kPrimer100, 6 } });
    tellSkills({ skill(0, kTimber1), skill(1, kAnvil4) });
    upgrade({ kSkillOfBag, -1, 0 });
    auto items = skills->getMaterialList_item();
    auto precious = skills->getMaterialList_skill().front();
    EXPECT_TRUE(skills->addSkillMaterialData(items[0]));
    EXPECT_FALSE(skills->addSkillMaterialData(items[0]));
    EXPECT_FALSE(skills->checkSelectMatGrade());
    EXPECT_TRUE(skills->addSkillMaterialData(precious));
    EXPECT_TRUE(skills->checkSelectMatGrade());
    // Taking the primer out leaves the skill in front, so the primer goes behind it when chosen
    // again. Five materials fit: the skill and four of the six primers. The request below keeps
    // this order.
    EXPECT_TRUE(skills->eraseSkillMaterialData(items[0]));
    EXPECT_FALSE(skills->eraseSkillMaterialData(items[0]));
    for (auto& item : items)
        skills->addSkillMaterialData(item);
    skills->getSkillMaterialList_Except();
    EXPECT_EQ(skills->getMaterialListCount(), 0);

    DataPacketFactory::SendSkillUpradeData(0, -1);
    auto request = sent<ZQCMD_CS_ASK_SKILL_LEVELUPCS>().second;
    EXPECT_EQ(std::tuple(request.general_id, request.skill, request.materials.size()), std::tuple(-1, 0, 5));
    EXPECT_EQ(std::tuple(request.materials[0].kind, request.materials[0].index), std::tuple(0, 1));
    EXPECT_EQ(std::tuple(request.materials[4].kind, request.materials[4].index), std::tuple(1, 1));
    DataPacketFactory::send_ZQCMD_SC_RET_PET_SKILL_LEVELUP(2, 70000);
    auto forPet = sent<ZQCMD_CS_ASK_PET_SKILL_LEVELUPCS>().second;
    EXPECT_EQ(std::tuple(forPet.grid_id, forPet.skill, forPet.materials.size()), std::tuple(70000u, 2, 5));
    DataPacketFactory::SendSkillSold(Numbers(256, 9));
    EXPECT_EQ(sent<ZQCMD_CSC_SKILL_SOLDCS>().second.skills.size(), 128);

    answer<ZQCMD_SC_RET_SKILL_LEVELUPSC>(-2);
    EXPECT_EQ(skills->getSkillUpgradeResult().result, -2);
    answer<ZQCMD_SC_RET_PET_SKILL_LEVELUPSC>(1);
    EXPECT_EQ(skills->getSkillUpgradeResult().result, 1);
    logIn(1);
    EXPECT_TRUE(skills->getMaterialList_select().empty());
}

TEST_F(SkillsTest, TheAutomaticChoiceStopsAtTheLimitOrAtFive)
{
    me->setLevel(1); // at this level, skills can't be raised above level 1
    int limit = skills->getSkillExpByGradeAndLevel(4, 2, kForGeneralSkills);
    tellBag({ { kBook500, 1 }, { kPrimer100, 3 } });
    tellSkills({ skill(0, kAnvil4, 1, -1, limit - 200), skill(1, kGoose2), skill(2, kTimber1), skill(3, kRolls3) });
    upgrade({ kSkillOfBag, -1, 0 });
    skills->setSkillUpgradeDataAuto();
    // Units are taken from the cheap end of the offer. The skill is 200 short of level 2, which
    // two primers of 100 fill, so the choice stops there.
    EXPECT_EQ(pieces(skills->getMaterialList_select()), (Numbers { 202, 201 }));
    EXPECT_TRUE(skills->checkCurSklUpOver(kForGeneralSkills));
    me->setLevel(60); // at this level, skills can be raised to their highest level
    skills->setSkillUpgradeDataAuto();
    EXPECT_EQ(pieces(skills->getMaterialList_select()), (Numbers { 202, 201, 200, 100, 2 }));
    // Three primers, the book and the skill of grade 1 give 300 + 500 + 50. The choice ends here
    // because it holds five.
    EXPECT_EQ(skills->getSelectMatExp(), 850);
    EXPECT_FALSE(skills->checkCurSklUpOver(kForGeneralSkills));
    // The choice stays while the target changes. Its 850 now exactly fill the gap to level 10, and
    // that already counts as over.
    tellSkills({ skill(0, kAnvil4, 9, -1, skills->getSkillExpByGradeAndLevel(4, 10, kForGeneralSkills) - 850) });
    EXPECT_TRUE(skills->checkCurSklUpOver(kForGeneralSkills));
}

TEST_F(SkillsTest, APetsSkillHasItsOwnLimit)
{
    me->setLevel(6); // at this level, skills can be raised to level 2
    auto fox = pet(1, 2);
    fox.default_skill.level = 2;
    // The skill is 200 short of level 3, which this player can't reach yet. The loop below asks
    // with 0 and then 100 chosen, and the second treat closes the gap.
    fox.default_skill.exp = uint32_t(skills->getSkillExpByGradeAndLevel(5, 3, kForPetSkills) - 200);
    tellPets({ fox });
    tellBag({ { kTreat100, 9 } });
    upgrade({ kSkillOfPet, 2, 2 });
    EXPECT_TRUE(skills->checkCurSkillUpgrade());
    for (int piece : { 0, 1 }) {
        EXPECT_FALSE(skills->checkCurSklUpOver(kForPetSkills));
        skills->addSkillMaterialData(skills->getMaterialList_item()[size_t(piece)]);
    }
    EXPECT_TRUE(skills->checkCurSklUpOver(kForPetSkills));
    // Unlike for a skill of the bag, the automatic choice goes past the limit here and takes five.
    skills->setSkillUpgradeDataAuto();
    EXPECT_EQ(skills->getMaterialList_select().size(), 5u);
}

TEST_F(SkillsTest, AnUpgradeIsRefusedWithItsReason)
{
    auto early = skill(2, kTimber1);
    early.next.limit_level = 31;
    tellSkills({ skill(0, kPlainBlow), skill(1, kTimber1, 10), early, skill(3, kTimber1, 9), skill(4, kNoSkill) });
    for (auto& [index, allowed, why] :
        { std::tuple { 0, false, text(kTextSkillNotUpgradable) }, { 1, false, text(kTextSkillAtTopLevel) },
            { 2, false, StringManager::Format(kTextSkillNeedsLevel, 31) }, { 3, true, "" }, { 4, false, "" } }) {
        upgrade({ kSkillOfBag, -1, index });
        EXPECT_EQ(skills->checkCurSkillUpgrade(), allowed) << index;
        EXPECT_EQ(takeTip(), why);
        // Skill 2 is over even without materials, because its next level needs a player of level
        // 31.
        EXPECT_EQ(skills->checkCurSklUpOver(kForGeneralSkills), index == 2) << "nothing is chosen";
    }
}

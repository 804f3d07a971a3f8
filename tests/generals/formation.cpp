/*
 * Tests the formation: its maps, the generals and assists in its five columns, their equipment and
 * the hints about them. The constructor loads a set of maps, and each test serves a formation as
 * the server would send it. Edits go to a new copy beside the confirmed one. The server's answer
 * then either confirms that copy or brings the old state back, and a formation sent by the server
 * replaces the edits. Most checks compare the two copies or read what would be uploaded.
 */
#include "Base/TextIds.h"
#include "Framework/ViewIds.h"
#include "Model/battleArray.pb.h"
#include "Model/battlemap.pb.h"
#include "ModelManager/Character.h"
#include "tests/generals/table.h"

using namespace CProto;

namespace {

using Generals = BattleArrayManager::Generals;
// 200 is more than a signed byte can hold, where it would turn into -56. The tests with kFour thus
// show that such an ID survives the way through the messages.
enum Map { kFive = 0, kThree = 1, kFour = 200, kLateFive = 3, kLaterFive = 4, kLateThree = 5, kTooLong = 6 };

class FormationTest : public GeneralsTest {
protected:
    FormationTest()
    {
        battlemap::battlemaplist list;
        list.set_version(1);
        auto add = [&](int id, int level, std::vector<int> positions) {
            auto* map = list.add_battlemaps();
            map->set_id(uint32_t(id));
            map->set_needlevel(uint32_t(level));
            for (int position : positions) {
                auto* place = map->add_battlepos();
                place->set_index(position);
                // The x equals the position's number and the y is 100, so the points that the
                // tests expect can be worked out by hand.
                place->set_x(position), place->set_y(100);
            }
            return map;
        };
        add(kFive, 5, { 10, 6, 2, 8, 14 });
        // The -1 ends the list of places, so the 4 after it doesn't count and the map has three.
        auto* three = add(kThree, 1, { 6, 2, 13, -1, 4 });
        three->set_health(3), three->set_defence(-20);
        add(kFour, 5, { 5, 1, 2, 8 });
        // Added before the map of level 30, so that a list in the order of the table would fail
        // the test of the levels.
        add(kLaterFive, 40, { 0, 1, 2, 3, 4 });
        add(kLateFive, 30, { 0, 1, 2, 3, 4 });
        add(kLateThree, 30, { 1, 2, 3 });
        // Has seven places and some numbers that are out of range, to see that the managers stop
        // at five.
        add(kTooLong, 0, { -7, 1, 2, 99, 4, 5, 6 });
        download("battle.proto.dat", list);
        logIn();
    }

    // Answers the last upload: 1 accepts the change, and 2 leaves the formation as it was.
    void answer(int result)
    {
        ZQCMD_SC_USERGENERAL_BATTLEARRAY_CHANGE_RETSC reply;
        reply.result = int8_t(result);
        serve(reply);
    }
    auto upload() { return sent<ZQCMD_CS_USERGENERAL_BATTLEARRAY_CHANGECS>().second; }

    BattleMapManager* maps = BattleMapManager::Instance();
};

TEST_F(FormationTest, AMapTellsItsPositionsAndBonuses)
{
    EXPECT_EQ(maps->getMapGridInfoById(kThree), (std::vector { 6, 2, 13 }));
    // A map with fewer than five places is filled up with -1.
    EXPECT_EQ(maps->GetPosIdInBattleMap(kFour), (std::array { 5, 1, 2, 8, -1 }));
    EXPECT_EQ(maps->getBattleMapType(kTooLong), 5);
    EXPECT_EQ(maps->getBattleMapType(77), 0);
    EXPECT_EQ(maps->getMapNodeName(kFour, 4), "");
    // The place is scaled and then moved: x is 8 * 2 + 1 = 17, and y is 100 * -1 + 1 = -99.
    // Position 9 isn't on the map, so the next line gets the offset alone.
    EXPECT_EQ(maps->GetPosInBattleMap(kFour, 8, 2, -1, { 1, 1 }), (engine::Point { 17, -99 }));
    EXPECT_EQ(maps->GetPosInBattleMap(kFour, 9, 2, -1, { 1, 1 }), (engine::Point { 1, 1 }));
    // Defence comes before health, whatever the order in which they were set. A gain gets a plus
    // sign.
    EXPECT_EQ(maps->getArrayAttPlusStr(kThree),
        StringManager::GetString(kTextDefence) + " -20 " + StringManager::GetString(kTextHealth) + " +3 ");
    EXPECT_EQ(maps->getArrayAttPlusStr(kFive), StringManager::GetString(kTextNoBonus));
    game->ReleaseData();
    EXPECT_FALSE(maps->getBattleMapInfoById(kFive));
}

TEST_F(FormationTest, MapsAreListedByTheirLevels)
{
    Character::Instance()->setLevel(5);
    auto message = formationOf({}, kFour);
    message.maps = { kFour, kFive, kThree, 77 };
    serve(message);
    EXPECT_TRUE(formation->m_arrayReceived);
    EXPECT_EQ(formation->getBattleMapId(), kFour);
    // Sorted by level, with the unknown map 77 first. kFour and kFive both need level 5 and keep
    // the order in which the server named them. The index after the last map gives -1.
    for (int index = 0; int id : std::vector<int> { 77, kThree, kFour, kFive, -1 })
        EXPECT_EQ(formation->getAvaliableMapByIndex(index++), id);
    // Sorted by level too, 30 before 40. kLateThree also needs level 30, but it has three places
    // and isn't listed.
    for (int index = 0; int id : std::vector<int> { kLateFive, kLaterFive, -1 })
        EXPECT_EQ(formation->getnotAvaliableMapByIndex(index++), id);
    message.maps.push_back(kLateFive);
    serve(message);
    EXPECT_EQ(formation->getnotAvaliableMapByIndex(0), kLaterFive) << "the level that opened one is told later";
    // 255 stands for no map and is told as -1.
    serve(formationOf({}, 255));
    EXPECT_EQ(formation->getBattleMapId(), -1);
}

TEST_F(FormationTest, TheServerTakesOrRefusesAChange)
{
    EXPECT_TRUE(formation->isYuanHuGridOpened(0)) << "nothing is known yet";
    giveFormation({ { 1, kAssistLocked }, { 2 }, { 3 }, { 4, 9, -1, {}, { { 30 } } } });
    // Gives the general whom 9 assists, not the column, which is 3.
    EXPECT_EQ(formation->isAnyGeneralsYuanhu(9), 4);
    EXPECT_FALSE(formation->isGeneralOnBattle(-1));

    // Swaps the columns 2 and 3, so general 4 now stands in column 2 together with assist 9. The
    // next call makes 9 a fighter in column 1, which must empty its place as an assist and the
    // equipment there.
    formation->exChangeBattleGeneralData(2, 3, false);
    formation->sendChangeGeneral(1, 9);
    auto request = upload();
    EXPECT_EQ(request.formation.grids[1].general_id, 9);
    EXPECT_EQ(request.formation.grids[2].assist_id, -1) << "the assist has moved there, too";
    EXPECT_EQ(request.formation.grids[2].assist_equips[0].index, -1);
    EXPECT_TRUE(formation->isBattleArrayDataChanged());
    answer(2);
    EXPECT_TRUE(formation->m_staysAsItWas && !formation->m_changeAccepted);
    // The assists are back where the server had put them, so the swap is undone as well and not
    // just the last change.
    EXPECT_EQ(formation->getAssistGeneralIndex(true), (Generals { kAssistLocked, -1, -1, 9, -1 }));
    EXPECT_FALSE(formation->isBattleArrayDataChanged());

    ViewRegistry::add(kGeneralsView, TestView::create);
    popup(kGeneralsView);
    // With a new map chosen, a change of general isn't sent on its own. The answer below then
    // confirms the map and the general together.
    formation->setNewBattleMapId(kFour);
    formation->sendChangeGeneral(1, 9);
    EXPECT_TRUE(sentNothing() && !view(kGeneralsView)) << "it goes with the map";
    answer(1);
    EXPECT_TRUE(formation->m_changeAccepted && formation->isGeneralOnBattle(9));
    EXPECT_EQ(formation->getBattleMapId(), kFour);

    game->ReleaseData();
    EXPECT_FALSE(formation->getNewBattleGeneral(0) || formation->getBackupBattleGeneral(0));
    EXPECT_FALSE(formation->m_changeAccepted || formation->m_arrayReceived);
}

TEST_F(FormationTest, ColumnsThatTheMapLacksAreUploadedEmpty)
{
    // The map decides which columns count. Three places leave out the columns 0 and 4, four leave
    // out only column 4, and five use them all. The generals of a column that is left out become
    // -1 in the new copy.
    for (auto [map, first, last] : { std::tuple { kThree, -1, -1 }, { kFour, 1, -1 }, { kFive, 1, 5 } }) {
        giveFormation({ { 1, kAssistLocked, 7, { { 10 }, { 11 } } }, {}, {}, {}, { 5, 6 } }, map);
        EXPECT_EQ(formation->getBackupBattleGeneral(0)->fightgeneralequip(3).index(), -1) << "screens read four";
        stBattleArray out;
        formation->setNewDataUptoserverBattleArray(out);
        EXPECT_EQ(formation->getBattleGeneralIndex(true), (Generals { first, -1, -1, -1, last }));
        EXPECT_EQ(out.grids[0].general_id, first);
        EXPECT_EQ(out.grids[0].skill, first < 0 ? -1 : 7);
        // The lock is no general and stays, even where the column is emptied.
        EXPECT_EQ(out.grids[0].assist_id, kAssistLocked);
        // An emptied column keeps the length of its equipment list, and each entry becomes -1.
        ASSERT_EQ(out.grids[0].equips.size(), 2);
        EXPECT_EQ(out.grids[0].equips[1].index, first < 0 ? -1 : 11);
        EXPECT_EQ(out.grids[4].assist_id, last < 0 ? -1 : 6);
    }
}

TEST_F(FormationTest, AssistsSwapWithTheirEquipment)
{
    giveFormation({ { 1, 11, 7, { { 10 } }, { { 20 }, { 21 } } }, { 2, 12 } });
    // With true only the assists and their equipment change places. General 1 keeps its column and
    // its piece 10.
    formation->exChangeBattleGeneralData(0, 1, true);
    // Column 5 doesn't exist, and the call must change nothing.
    formation->exChangeBattleGeneralData(0, 5, false);
    EXPECT_FALSE(formation->isBattleArrayDataChanged());
    stBattleArray out;
    formation->setNewDataUptoserverBattleArray(out);
    EXPECT_EQ(out.grids[1].assist_id, 11);
    EXPECT_EQ(out.grids[1].assist_equips[1].index, 21);
    EXPECT_TRUE(out.grids[0].assist_equips.empty());
    EXPECT_EQ(out.grids[0].equips[0].index, 10);
    giveFormation({ { 1, 11 } });
    EXPECT_EQ(formation->getAssistGeneralIndex(true)[0], 11) << "the server's word drops the edits";
}

TEST_F(FormationTest, ChangesAtTheWatchedPlaceAreFlagged)
{
    // The second formation differs from the first in the fighter's third piece, 12 to 13, in his
    // skill, 3 to 4, and in the assist's piece 20, which is gone. A fourth piece of -1 equals a
    // missing one and isn't flagged. The skill is flagged only while the fighter is watched, and
    // the role or column -1 watches nobody.
    struct {
        int role, column;
        std::array<bool, 4> slots;
        bool skill;
    } cases[] = { { kFightingGeneral, 0, { false, false, true }, true }, { kAssistGeneral, 0, { true }, false },
        { -1, 0, {}, false }, { kFightingGeneral, 1, {}, false }, { kFightingGeneral, -1, {}, false } };
    for (auto [role, column, slots, skill] : cases) {
        giveFormation({ { 1, 2, 3, { { 10 }, { 11 }, { 12 } }, { { 20 } } } });
        // The watched place must be set between the two formations, since the second one is
        // compared with the first when it arrives.
        formation->setChangeGeneralListType(role);
        formation->setCurrentChangeManColumIndex(column);
        giveFormation({ { 1, 2, 4, { { 10 }, { 11 }, { 13 }, { -1 } }, {} } });
        EXPECT_EQ(formation->m_equipChanged, slots) << role;
        EXPECT_EQ(formation->m_skillChanged, skill) << role;
    }
}

TEST_F(FormationTest, TheBestAreArrangedRowByRow)
{
    constexpr int16_t kGuard = 1, kMage = 2, kBlade = 3, kAssist = 4, kPage = 5;
    giveGenerals({ { kGuard, 1, { 0, 0, 50 } }, { kMage, 1, { 0, 0, 0, 50 } }, { kBlade, 1, { 0, 90 } },
        { kAssist, 1, { 99, 99, 99, 99 } }, { kPage, 1, { 8 } } });
    // The map has no column 0, so kPage stays there untouched. General 9 isn't among the player's
    // generals and has to make room.
    giveFormation({ { kPage }, { kMage, kAssist, 7 }, { 9, -1, 8 }, { kGuard, -1, 6 } }, kThree);
    formation->autoArrayGenerals();
    EXPECT_EQ(formation->getBattleGeneralIndex(true), (Generals { kPage, kBlade, kGuard, kMage, -1 }));
    // Skills stay with their generals: kMage takes 7 along to column 3, and kGuard takes 6 to
    // column 2. kBlade is new and gets the 8 that general 9 leaves behind. The assist follows
    // kMage.
    for (auto [column, skill] : { std::pair { 1, 8 }, { 2, 6 }, { 3, 7 } })
        EXPECT_EQ(formation->getNewBattleGeneral(column)->equip_skill(), skill) << column;
    EXPECT_EQ(formation->getAssistGeneralIndex(true)[3], kAssist);
    EXPECT_EQ(formation->getBattleGeneralId(1), kMage) << "not confirmed yet";

    giveFormation({ { -1, kAssist } }, kFive);
    formation->autoArrayGenerals();
    // Four generals are free for five places, so one column stays empty. kAssist has the highest
    // values but isn't used, because it already assists.
    EXPECT_EQ(formation->getBattleGeneralIndex(true), (Generals { kMage, kPage, kGuard, -1, kBlade }));

    // An invalid formation: the same general stands in three places, and the map has seven places instead of five.
    giveFormation({ { kPage }, { kPage }, {}, {}, { kPage } }, kTooLong);
    // Nobody assists in this formation, so kAssist can now be chosen as a fighter.
    formation->autoArrayGenerals();
    EXPECT_EQ(formation->getNewBattleGeneralId(1), kAssist);
}

TEST_F(FormationTest, TheHintGoesToTheStrongestWhoCanWearBetterButToFatesFirst)
{
    constexpr int kSword = 1000001, kKeepsake = 1000002;
    addEquipment(kSword, 1, 3), addEquipment(kKeepsake, 2, 1);
    addRow(2), addRow(3);
    addFate(addRow(1), kFateOfEquipment).add_fate_equip(kKeepsake);
    logIn();
    // General 99 is the strongest but has no row in the table, so the hint must pass it over.
    // Generals 2 and 3 are equally strong.
    giveGenerals({ { 1, 1, { 0, 10 } }, { 2, 1, { 0, 20 } }, { 3, 1, { 0, 20 } }, { 99, 1, { 0, 99 } } });
    giveFormation({ { 99 }, { 1 }, { 2 }, { 3 } });
    EXPECT_FALSE(formation->bBattleArrayEquipGuid());
    EXPECT_LT(formation->battleArrayEquipGuid_ColumIndex(), 0);
    giveEquipment({ { 0, kSword } });
    EXPECT_TRUE(formation->bBattleArrayEquipGuid());
    // Of the two equals the one in the earlier column gets the hint.
    EXPECT_EQ(formation->battleArrayEquipGuid_ColumIndex(), 2);
    giveEquipment({ { 1, kKeepsake } });
    EXPECT_TRUE(formation->bBattleArrayEquipGuid());
    // General 1 is the weakest of the three, but the piece belongs to its fate, and that goes
    // before strength.
    EXPECT_EQ(formation->battleArrayEquipGuid_ColumIndex(), 1);

    auto* button = engine::Node::create();
    scene()->addChild(button);
    // Gives the button a mark as its first child. The mark follows the hint when the notices are
    // updated, so it goes out once the formation is empty.
    notices->setButtonBarNotice(button, 1);
    notices->updateButtonBarNotice();
    EXPECT_TRUE(button->getFirstChild()->isVisible());
    giveFormation({});
    notices->updateButtonBarNotice();
    EXPECT_FALSE(button->getFirstChild()->isVisible());
}

TEST_F(FormationTest, TheJointAttackIsThatOfTheCommonestElement)
{
    // The IDs equal the elements, so the lists below can be read as elements.
    for (int element = 0; element <= 7; ++element)
        addRow(element).set_element(element);
    logIn();
    // Three against two gives 2, while a draw of two pairs gives 0. Two of a kind are enough for
    // 6. The elements 0 and 7 don't count even as pairs, so the single 3 wins. Generals without a
    // row give 0.
    for (auto [ids, type] : { std::pair { Generals { 2, 2, 2, 5, 5 }, 2 }, { { 2, 2, 5, 5, 0 }, 0 },
             { { 1, 2, 6, 6, -1 }, 6 }, { { 0, 0, 7, 7, 3 }, 3 }, { { 99, 99, 99, 99, 99 }, 0 } }) {
        giveFormation({});
        for (int column = 0; int id : ids)
            formation->updateBattleGeneralManIndex(kFightingGeneral, id, column++);
        EXPECT_EQ(formation->getLianxiejiType(false), type);
        // The generals were put into one copy only, and the other is still empty.
        EXPECT_EQ(formation->getLianxiejiType(true), 0);
    }
    EXPECT_EQ(formation->getLianxiejiIconFullPath(2), "publish/Common/UI/bz_lx_leishen.ccbi");
    EXPECT_EQ(formation->getLianxiejiNameStrId(7), -1);
}

}

// The rows in lists of generals, and the popup in which the player chooses a thing.

#include "Framework/ViewRegistry.h"
#include "GameUI/common/GeneralCell.h"
#include "GameUI/common/InventoryListView.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/YuanManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "tests/details/details.h"

using namespace engine;

namespace {

// Builds rows by hand in a popup that DetailTest registered as a plain view, so no real list fills
// or recycles them.
class GeneralRowTest : public DetailTest {
protected:
    // Adds a row to a popup that contains only such rows. Test steps find the row by its name.
    GeneralCell& row(const char* name)
    {
        auto* list = game->GetViewByID(kGeneralsView);
        if (!list)
            list = game->ShowPopup(kGeneralsView);
        auto* cell = make<GeneralCell>();
        cell->setName(name);
        // Rows go downwards 140 apart: the first is at 780, the second at 640, the third at 500.
        cell->setPosition(17, float(780 - 140 * m_rows++));
        list->addChild(cell);
        return *cell;
    }
    // Choosing souls by the general's id makes the manager look up their stack, and the field then
    // holds its position and not the id. The call also changes the current selection.
    static int placeOfSouls(int general)
    {
        GeneralActions::choose(general, kDetailOfSoul);
        return generals().getGeneralDetailData().general;
    }

private:
    int m_rows = 0;
};

// Opens the popup for a kind of thing and collects what it reports, in order, so that a test can
// compare all its picks at the end.
class ChoiceTest : public DetailTest {
protected:
    void open(_eListTypeIndex kind, int quality, bool onlyFree)
    {
        auto note = [this](_eListTypeIndex type, int id) {
            // The pick has to arrive while the popup is still open.
            EXPECT_TRUE(game->GetViewByID(kThingChoiceView));
            picks.push_back({ type, id });
        };
        // The popup is opened by its id alone, so kind, filter and callback have to be set
        // beforehand.
        InventoryListView::showSeting(kind, note, quality, onlyFree);
        game->ShowPopup(kThingChoiceView);
    }
    std::vector<std::pair<_eListTypeIndex, int>> picks;
};

}

TEST_F(GeneralRowTest, SoulsAreSummonedOrPractisedWith)
{
    for (auto [name, general] : { std::pair { "few", 121 }, { "enough", 32 }, { "owned", 125 }, { "untaught", 85 } }) {
        doctored(generals().getGeneralInfoByID(85)).set_practice_data_id(-1);
        row(name).setYuanInfo(placeOfSouls(general), kDetailFromList);
    }
    // A position behind the last stack, which must give a row without buttons.
    row("beyond").setYuanInfo(99, kDetailFromList);
    PLAY("expect few.fight_num 46/120; expect owned.fight_num 12/*; shot soul_rows.png");
    PLAY("expect untaught.zhanliLabel \"Souls\"; expect untaught.fight_num 3");
    EXPECT_FALSE(shown("few.action_tip") || shown("few.train_btn") || shown("beyond.teach_btn"));
    EXPECT_TRUE(shown("enough.action_tip"));
    PLAY("tap few.action_btn; until text $TooFewSouls; tap untaught.action_btn; until text $CantPractise; wait 4");

    // With Tobin's souls his stack goes and later positions shift. The rows were filled before
    // that, and each must still act for its own general.
    PLAY("server give soul \"Tobin\" -31; tap owned.action_btn; until view Practice; back");
    YuanManager::Instance()->initFromGeneralMgr();
    EXPECT_EQ(YuanManager::Instance()->getGeneralID(), 125);
    PLAY("tap few.head_btn; expect ownnum \"( 46 )\"; back; tap enough.action_btn; until view Summoned");
    EXPECT_EQ(generals().getGeneralJuhunID(), 32);
}

TEST_F(GeneralRowTest, AGeneralsButtonsDependOnTheList)
{
    auto* formation = BattleArrayManager::Instance();
    const FormationSeat assist { 3, kAssistGeneral };
    doctored(generals().getGeneralDataByID(13)).set_combat_power(999'999'999);
    auto& recycled = row("own");
    // The row first shows souls and then a general, as happens when a list reuses its cells; the
    // part for souls must be hidden again.
    recycled.setYuanInfo(0, kDetailFromList);
    recycled.setGeneralInfo(13, kDetailFromList);
    row("spare").setGeneralInfo(12, kDetailFromFormation, assist);
    // This row and the next have no expectations of their own and are there for the picture.
    row("busy").setGeneralInfo(22, kDetailFromFormation, assist);
    row("fighter").setGeneralInfo(11, kDetailFromList);
    PLAY("expect own.state_str \"Aster Assist\"; expect own.chong_num +1; shot general_rows.png");
    EXPECT_FALSE(shown("own.yuan") || shown("spare.train_btn") || shown("spare.chong_num") || shown("spare.state_str"));
    PLAY("expect spare.skillRichNode \"Assists with*\"; tap own.train_btn.action_btn; until view Training; back");
    EXPECT_EQ(generals().getGeneralDetailData().general, 13);
    PLAY("tap own.head_btn; until member optNode; back; tap spare.head_btn; not until member optNode; back");

    // Seat 3 gets a new assistant below, and the weapon of the general who fights there must stay
    // as it is.
    const int weapon = formation->getBattleGeneralEquipId(0, 3);
    PLAY("tap spare.teach_btn.action_btn; until idle");
    EXPECT_EQ(formation->getAssistGeneralId(3), 12);
    EXPECT_EQ(formation->getBattleGeneralEquipId(0, 3), weapon);
}

TEST_F(ChoiceTest, APickIsReportedBeforeAllPopupsClose)
{
    // With the item's screen open underneath, cancelling has to close both popups to reach Home,
    // and report nothing.
    PLAY("show item \"Apple\"");
    open(kIconEquipment, InventoryListView::kAnyQuality, true);
    PLAY("expect countLabel 10; not until text \"Used by\"; tap cancelButton; until view Home");
    EXPECT_TRUE(picks.empty());

    // Opened without new settings, the popup keeps the last ones: the count is 10 again, and the
    // pick still comes as equipment through the earlier callback.
    PLAY("show item \"Apple\"; open ThingChoice; expect countLabel 10; tap tableList[-1].action_btn; until view Home");
    open(kIconGeneral, 4, true);
    PLAY("not until text Odette; not until text Saffron; tap tableList[\"Cormac\"].action_btn");
    EXPECT_EQ(picks, (decltype(picks) { { kIconEquipment, 1000250 }, { kIconGeneral, 12 } }));
}

TEST_F(ChoiceTest, RowsFollowThePushesWhoeverElseSorts)
{
    open(kIconSoul, 5, false);
    // Three souls are all that Barnaby has, so his row disappears while the popup is open. The tap
    // on Pearl must report her id and not that of the row which stood there before.
    PLAY("expect countLabel 4; server give soul \"Barnaby\" -3; expect countLabel 3; tap "
         "tableList[\"Pearl\"].action_btn");
    open(kIconFragment, 5, false);
    // Sorting the manager's list from elsewhere must not disturb the rows of the open popup.
    InventoryManager::Instance()->sortEquip();
    PLAY("expect countLabel 2; server give 4420350 -6; expect countLabel 1; tap tableList[0].action_btn");
    EXPECT_EQ(picks, (decltype(picks) { { kIconSoul, 121 }, { kIconFragment, 4420150 } }));

    // A filter that nothing passes and a kind that has no list both show the empty state.
    open(kIconFragment, 1, false);
    PLAY("until member empty; tap cancelButton");
    open(kIconSilver, 1, false);
    PLAY("until member empty");
}

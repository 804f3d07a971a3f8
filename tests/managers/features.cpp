/*
 * Checks how the managers answer from their tables of buttons, global values, VIP levels and
 * notices, and where the feature buttons lead. Tests that need special rows build a protobuf
 * message, save it with download and then call readLocalData, so that the manager takes in the new
 * rows. Many of these rows have gaps, duplicates or malformed texts, and the expected values show
 * which entry wins or which default replaces it. The managers are shared instances, so the order
 * of level changes, hooks and reads within a test matters.
 */
#include "Base/TextIds.h"
#include "engine/text/label.h"
#include "Model/global.pb.h"
#include "Model/notice.pb.h"
#include "Model/vip.pb.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/SysSettingManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/VipManager.h"
#include "tests/managers/player.h"

namespace {

using Features = std::vector<int>;

TEST_F(PlayerTest, FeaturesOpenWithTheLevel)
{
    openFeatures({ { kCampaignFeature, 1 }, { kCardDrawFeature, 5 }, { kBagFeature, 5 }, { kChatFeature, 5 },
                     { kSettingsFeature, 5 }, { kWorldMapFeature, 99 } },
        100);
    EXPECT_FALSE(features->isOpened(kCampaignFeature)) << "no player is known yet";
    character->setLevel(5);
    // Four features open at level 5, but the settings are fourth in the list and drop out here.
    // The full list comes from getLvOpenFuncs.
    EXPECT_EQ(features->getNews(),
        (Features { kCardDrawFeature, kBagFeature, kChatFeature })); // the popup has room for only three
    EXPECT_EQ(
        features->getLvOpenFuncs(5), (Features { kCardDrawFeature, kBagFeature, kChatFeature, kSettingsFeature }));
    EXPECT_EQ(features->getFuncOpenLevel(kCardDrawFeature), 5);
    // The table above doesn't list this feature, and -1 says that no level opens it.
    EXPECT_EQ(features->getFuncOpenLevel(kNoticeBoardFeature), -1);
    // The third argument takes the place of the player's level: the player has level 5, but the
    // answer is for level 4.
    EXPECT_FALSE(features->isOpened(kCardDrawFeature, false, 4));
    EXPECT_FALSE(features->isOpened(200));
    // For a level beyond the table's end, the last row counts.
    EXPECT_TRUE(features->isOpened(kWorldMapFeature, false, 200));
    EXPECT_FALSE(features->isOpened(kCampaignFeature, false, 0));

    button::buttonlist sparse;
    sparse.set_version(1);
    // Each row has a single button, so it holds a state for feature 0 only. The states are 0 from
    // level 1, 4 from level 5 and 1 from level 10.
    for (auto [level, state] : { std::pair { 1, 0 }, { 5, 4 }, { 10, 1 } }) {
        auto* row = sparse.add_buttonarr();
        row->set_level(uint32_t(level));
        row->add_buttons(uint32_t(state));
    }
    for (const char* name : { "first", "second" }) {
        // Both entries describe feature 0. The lookup by name below must return the first of them.
        auto* info = sparse.add_buttonbasicinfoes();
        info->set_fun_type(0);
        info->set_name(name);
    }
    download("button.proto.dat", sparse);
    features->readLocalData();
    EXPECT_TRUE(features->isOpened(kProfileFeature, false, 7)); // level 7 has no row, so the row of level 5 counts
    EXPECT_EQ(features->getFuncName(0), "first");
    // The player still has level 5, whose row holds state 4. At level 4, the row of level 1
    // counts, and its state 0 hides the button.
    EXPECT_FALSE(features->isNeedHidden(0));
    character->setLevel(4);
    EXPECT_TRUE(features->isNeedHidden(0));
}

TEST_F(PlayerTest, AClosedFeatureSaysWhenItOpens)
{
    while (!takeTip().empty()) { } // closes the tips that other tests have left
    character->setLevel(1);
    // The second argument asks for a tip if the feature is closed. An open feature must leave none
    // behind, which the next line checks.
    EXPECT_TRUE(features->isOpened(kCampaignFeature, true));
    EXPECT_EQ(takeTip(), "");
    EXPECT_FALSE(features->isOpened(kWorldMapFeature, true));
    EXPECT_EQ(takeTip(), features->getbtnTips(kWorldMapFeature));
    EXPECT_FALSE(features->checkOpenLvAndTip(kWorldMapFeature, kTextWorldMap));
    EXPECT_NE(takeTip().find(std::to_string(features->getFuncOpenLevel(kWorldMapFeature))), std::string::npos);
}

// Each button opens its feature's screen or does nothing. During a guide, it can open a different screen.
TEST_F(PlayerTest, AFeaturesButtonLeadsToItsScreen)
{
    // Starts from the home screen each time, so a result of kHomeView means that the button has
    // opened nothing. It also closes popups, which would otherwise affect the next click.
    auto opens = [&](int feature) {
        game->ClosePopupsAndChangeView(kGameScene, kHomeView);
        features->onClickBtn(feature);
        return game->CurViewID();
    };
    EXPECT_EQ(opens(kSkillUpgradeFeature), unsigned(kBagView));
    EXPECT_EQ(InventoryManager::Instance()->getBagListData().tab, kBagSkills);
    EXPECT_EQ(opens(kArenaFeature), unsigned(kHomeView)) << "there's no arena yet";
    ::featureHooks().selectAdventure = [](int mode) { return mode == kArenaAdventure; };
    EXPECT_EQ(opens(kArenaFeature), unsigned(kAdventureView));
    EXPECT_EQ(opens(kHelpFeature), unsigned(kHomeView));
    EXPECT_EQ(opens(65), unsigned(kHomeView));
    EXPECT_EQ(opens(kCardDrawFeature), unsigned(kCardDrawView));
    popup(kPopupA);
    // Clicks directly, because the helper would close the popup first. With the popup open, the
    // click is ignored and the card screen from the previous check stays.
    features->onClickBtn(kStoreFeature);
    EXPECT_EQ(game->CurViewID(), unsigned(kCardDrawView));
    // From here on, the guide about the first chest is due, so the same card button leads to the
    // campaign map instead.
    syncGuides(kFirstChestGuide);
    EXPECT_EQ(opens(kCardDrawFeature), unsigned(kCampaignMapView));
}

TEST_F(PlayerTest, GlobalValuesHaveDefaults)
{
    auto* values = GlobalManager::Instance();
    // Builds one record for each pair, with its numbers and texts in the given order, and makes
    // the manager read the result. Records are found by their position, so empty ones must stay in
    // the list as placeholders.
    auto load = [&](const std::vector<std::pair<std::vector<int>, std::vector<std::string>>>& records) {
        global::globallist table;
        for (auto& [numbers, texts] : records) {
            auto* record = table.add_globals();
            for (int number : numbers)
                record->add_intvalue(number);
            for (auto& text : texts)
                record->add_strvalue(text);
        }
        download("global.proto.dat", table);
        return values->readLocalData();
    };
    load({ {}, { {}, { "[8-10][12-14-x]20-22[7]" } }, { { 0, 150 }, {} } });
    EXPECT_EQ(values->getLueduoPVPCost(), 1);
    EXPECT_EQ(values->getRechargeActivityPercent(), 0); // 0, because this short table has no value for the bonus
    // The text holds four ranges, with or without brackets. Index 1 is "12-14-x", whose third part
    // is ignored; index 2 is "20-22"; index 3 is "7", which lacks an end and gives 0 and 0. Index
    // 4 is past the last range and gives an empty text.
    EXPECT_EQ(values->getNiangMiTimerByIndex(1), StringManager::Format(kTextHoneyHours, 12, 14));
    EXPECT_EQ(values->getNiangMiTimerByIndex(2), StringManager::Format(kTextHoneyHours, 20, 22));
    EXPECT_EQ(values->getNiangMiTimerByIndex(3), StringManager::Format(kTextHoneyHours, 0, 0));
    EXPECT_EQ(values->getNiangMiTimerByIndex(4), "");
    EXPECT_EQ(values->getExpItemEffect(1).id, 4445002);

    std::vector<std::pair<std::vector<int>, std::vector<std::string>>> records(24);
    records[2].first = { 0, 150 };
    records[5].second = { "1|2", "1|2|3" };
    records[7].second = { "only one" };
    records[8].first = { 0, -5 };
    records[21].first = { 25 };
    records[22].second = { "2-1|2-0|x|4-1-9|5-1" };
    records[23].first = { 0 };
    load(records);
    EXPECT_EQ(values->getRechargeActivityPercent(), 150);
    // "1|2" has the two parts an effect needs, so its exp is 2. "1|2|3" has one too many, so index
    // 1 keeps its default of 2000.
    EXPECT_EQ(values->getExpItemEffect(0).exp, 2);
    EXPECT_EQ(values->getExpItemEffect(1).exp, 2000);
    EXPECT_EQ(values->getHDXLastDate().from, "");
    EXPECT_EQ(values->getChatCacheMax(), 50);
    EXPECT_EQ(values->getChuangGongUpdateTime(), 5) << "with 0, each frame would send a request";
    // The record holds 25, which is read as a percentage. The result 0.25 has an exact float form,
    // so comparing with EXPECT_EQ works.
    EXPECT_EQ(values->getPetUpgradeSilverRatio(), 0.25f);
    // Flag 2 is given twice and the later "2-0" wins. "4-1-9" has too many parts and leaves flag 4
    // at 0, while "5-1" sets flag 5.
    EXPECT_EQ((Features { values->getAddBtnFlag(2), values->getAddBtnFlag(4), values->getAddBtnFlag(5) }),
        (Features { 0, 0, 1 }));
}

TEST_F(PlayerTest, VipLevelsAddUp)
{
    auto* vips = VipManager::Instance();
    vip::vip_add_list table;
    table.set_version(1);
    for (auto [level, price] : { std::pair { 1, 10 }, { 2, 90 }, { 2, 5000 }, { 3, 400 } }) {
        auto* row = table.add_vip_level_charge_list();
        row->set_level(level);
        row->set_rmb(price);
    }
    auto* privilege = table.add_vip_addition_list();
    privilege->set_vip_add_id(16);
    for (int dates : { 1, 2, 4 })
        privilege->add_vip()->set_content(dates);
    download("vip.proto.dat", table);
    vips->readLocalData();
    // Prices add up over the levels: 10 + 90 + 400 = 500. The second row for level 2, with 5000,
    // is ignored.
    EXPECT_EQ(vips->getvipChargeValueByLevel(3), 500);
    // The entries 1, 2 and 4 belong to levels 1 to 3 and aren't summed. Level 4 has no entry and
    // gives 0.
    EXPECT_EQ(vips->privilege(16, 3), 4);
    EXPECT_EQ(vips->privilege(16, 4), 0);
    character->setVipLevel(1);
    character->setChargeRMB(60);
    // Level 2 needs 10 + 90 = 100 in total, and 60 are paid, so 40 remain.
    EXPECT_EQ(vips->getVipChargeTips(), StringManager::Format(kTextMoreToNextVip, 40, 2));
    character->setVipLevel(3);
    EXPECT_EQ(vips->getVipChargeTips(), StringManager::GetString(kTextNoHigherVip));
}

TEST_F(PlayerTest, TheBoardShowsTheNoticesOfTheServer)
{
    auto* board = SysSettingManager::Instance();
    notice::noticelist table;
    table.set_version(1);
    for (auto [id, servers] : { std::pair { 1, "-1" }, { 2, "3|7" }, { 3, "" }, { 4, "5|" } }) {
        auto* row = table.add_notices();
        row->set_id(id);
        row->set_serveridlist(servers);
    }
    download("SystemNotice.proto.dat", table);
    auto shownOn = [&](int server) {
        ::featureHooks().partition = [server] { return server; };
        // The hook must be set before this call, since the notices are chosen for the server when
        // the table is read.
        board->readLocalData();
        Features ids;
        // Shown notices are numbered without gaps, and the first null marks their end.
        for (int i = 0; auto* row = board->getNoticeInfoByShownIndex(i); ++i)
            ids.push_back(row->id());
        return ids;
    };
    EXPECT_EQ(shownOn(7), (Features { 1, 2 }));
    EXPECT_EQ(shownOn(0), (Features { 1, 3, 4 })); // an empty entry in a notice's list of servers means server 0
    // Still counts for server 0, the last one for which the table was read.
    EXPECT_EQ(board->getNoticeInfoShownCount(), 3);
}

}

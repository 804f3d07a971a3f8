/*
 * Tests the drawing of cards through DrawCardManager and the card album through
 * CardCollectManager. The drawing tests send requests or feed in replies, then look at the stored
 * result, the current view and whether a draw is free. The album tests write small tables of
 * generals and series, log in again so that the managers read them, and then tell which cards and
 * claims the player has. Both managers are singletons, so a fresh login is what separates one
 * test's state from the next.
 */
#include "Base/TextIds.h"
#include "engine/base/clock.h"
#include "Framework/Reconnect.h"
#include "Model/card_gallery.pb.h"
#include "Model/cardCollectReward.pb.h"
#include "Model/equip.pb.h"
#include "Model/general.pb.h"
#include "Model/item.pb.h"
#include "ModelManager/cards/CardCollectManager.h"
#include "ModelManager/cards/DrawCardManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/things/ItemManager.h"
#include "network/protocol/CardDrawMessages.h"
#include "network/protocol/GodGeneralMessages.h"
#include "network/protocol/PlayerInfoMessages.h"
#include "tests/pets/pet_test.h"

using namespace CProto;
namespace Clock = engine::Clock;

namespace {

class DrawingTest : public KeeperTest {
protected:
    DrawCardManager* draws = DrawCardManager::Instance();
};

// Series 101 contains the generals 1 and 2 of class 5, and general 3 of class 4. Series 203 contains general 4. In both
// series, the first award needs two cards and the second needs three.
class AlbumTest : public KeeperTest {
protected:
    AlbumTest()
    {
        general::generallist generals;
        generals.set_version(1);
        // Each row is id, class and series. General 0 belongs to neither of the album's series and
        // shows that 0 is an ordinary id.
        for (auto [id, quality, series] :
            { std::array { 0u, 1u, 0u }, { 1, 5, 101 }, { 2, 5, 101 }, { 3, 4, 101 }, { 4, 4, 203 } }) {
            auto* row = generals.add_generals();
            row->set_id(id);
            row->set_name(engine::format("General %d", id));
            row->set_class_(quality);
            row->set_card_series_id(series);
            generals.add_souls()->set_id(id);
        }
        download("general.proto.dat", generals);

        table.set_version(1);
        for (int id : { 101, 203, 300 })
            addSeries(id);
        // The awards form a chain: 10 leads to 11, and the -1 of 11 ends it.
        for (auto [id, next, cards] : { std::array { 10, 11, 2 }, { 11, -1, 3 } }) {
            auto* award = table.add_collectawards();
            award->set_id(uint32_t(id));
            award->set_next_collect_target(next);
            award->set_num_cards_required(cards);
            award->set_award_num(7);
        }
        useTable();
    }

    // Returns the new row so that a test can change it further. Changes reach the manager only
    // after useTable().
    card_gallery::seriesinfo& addSeries(int id)
    {
        auto* series = table.add_series();
        series->set_series_id(uint32_t(id));
        series->set_first_collect_target(10);
        series->set_enable(1);
        return *series;
    }
    // Logs the same player in again, because the table is read at login. This also drops the
    // generals and the bag, so tell those afterwards.
    void useTable()
    {
        download("card_gallery.proto.dat", table);
        logIn(UserManager::Instance()->getGuid());
    }
    // Series 101 has its claims at place 21. With 21 places the last index is 20, so the series
    // then has no entry.
    void tellClaims(int of101, int places = 100)
    {
        tell<ZQCMD_CSC_USERINFO_SYNSC>([=](auto& info) {
            info.present = { 0, 0, 1 };
            info.rewardindexes.setsize(size_t(places));
            info.rewardindexes[21] = uint8_t(of101);
        });
    }
    static bool badge() { return NoticeManager::Instance()->getNoticeByType(kGalleryAward); }

    card_gallery::cardgallerylist table;
    CardCollectManager* album = CardCollectManager::Instance();
};

}

TEST_F(DrawingTest, EachTypeAsksForItsLottery)
{
    // Types 3 and 4 share lottery 3, while 5 and the unknown 9 fall back to 0.
    for (auto [type, lottery] : { std::pair { 0, 0 }, { 1, 1 }, { 2, 2 }, { 3, 3 }, { 4, 3 }, { 5, 0 }, { 9, 0 } }) {
        draws->setType(DRAW_CARD_TYPE(type));
        draws->drawOnce();
        EXPECT_EQ(sent<ZQCMD_CSC_CARDLOTTERY_DRAWCS>().second.kind, lottery) << type;
    }
    // Each draw of ten also sets the type itself, whatever was set before.
    draws->draw10card();
    sent<ZQCMD_CSC_CARDLOTTERY_10_DRAWCS>();
    EXPECT_EQ(draws->getType(), kDrawEpic);
    draws->draw10GodCard();
    sent<ZQCMD_SC_GOD_CARD_10_DRAWCS>();
    EXPECT_EQ(draws->getType(), kDrawGodGold);
    draws->draw10cardFree();
    sent<ZQCMD_CSC_CARDLOTTERY_10_DRAW_RCS>();
    EXPECT_EQ(draws->getType(), kDrawTenCommon);
}

TEST_F(DrawingTest, ADrawIsRevealedAndThenShown)
{
    game->ChangeView(kGameScene, kCardDrawView);
    me->setTimesToDrawCard(9);
    // Result 4 is a refusal: no general is stored and the view stays.
    answer<ZQCMD_CSC_CARDLOTTERY_DRAWSC>(4);
    answer<ZQCMD_CSC_CARDLOTTERY_10_DRAWSC>(4);
    EXPECT_EQ(std::tuple(draws->getGeneralID(), game->CurViewID()), std::tuple(-1, kCardDrawView));

    // Ten results come first and two after them, so index 2 shows whether the older, longer list
    // was really replaced.
    tell<ZQCMD_CSC_CARDLOTTERY_10_DRAWSC>([](auto& reply) { reply.results.setsize(10); });
    tell<ZQCMD_CSC_CARDLOTTERY_10_DRAWSC>([](auto& reply) {
        reply.results = { { 13, 0 }, { 20, 5 } };
        reply.draw_counter = 8;
    });
    EXPECT_EQ(draws->getResult(1).souls, 5);
    for (int empty : { -1, 2, 10 })
        EXPECT_EQ(draws->getResult(empty).general_id, -1);
    // Indexes 0 to 9 are accepted, even beyond the two results held; 10 and -1 leave the 9 in
    // place.
    for (int index : { 9, 10, -1 })
        draws->setResultIndex(index);
    EXPECT_EQ(draws->getResultIndex(), 9);
    draws->backToResultView();
    EXPECT_EQ(game->CurViewID(), kTenCardsResultView);

    // The reply carries a counter of 3 both times. A rare draw ignores it, so the 8 from the draw
    // of ten stays, and an epic draw takes it over.
    for (auto [type, counter] : { std::pair { kDrawRare, 8 }, { kDrawEpic, 3 } }) {
        // Empties the notes, so that the check below sees only what this reply caused.
        screen(kCardDrawView)->notes();
        draws->setType(type);
        tell<ZQCMD_CSC_CARDLOTTERY_DRAWSC>([](auto& reply) {
            reply.general_id = 84;
            reply.draw_counter = 3;
        });
        EXPECT_EQ(std::tuple(draws->getGeneralID(), me->getTimesToDrawCard()), std::tuple(84, counter));
        EXPECT_EQ(screen(kCardDrawView)->notes(), "refresh ");
        EXPECT_EQ(game->CurViewID(), kRareCardView);
        EXPECT_FALSE(screen(kTenCardsResultView));
    }
    // The way back depends on the last draw: after a single card it leads to the single result,
    // after ten to the list of ten.
    draws->backToResultView();
    EXPECT_EQ(game->CurViewID(), kCardDrawResultView);
}

TEST_F(DrawingTest, ADrawIsFreeInTimeOrForATicket)
{
    // Until the server tells the times, they are one day and three days, so nothing is free by
    // default.
    EXPECT_EQ(std::tuple(draws->getRareTime(), draws->getEpicTime()), std::tuple(86400, 259200));
    // The limits of the 64-bit times: 1 << 32 would become 0 if cut to 32 bits, -5 has already run
    // out, and INT64_MAX must not overflow when it is added to the clock.
    for (auto [rare, epic, free] : { std::tuple<uint64_t, uint64_t, bool> { 600, 1ull << 32, false }, { 0, 600, true },
             { 600, uint64_t(-5), true }, { 600, INT64_MAX, false } }) {
        tell<ZQCMD_CSC_USERINFO_SYNSC>([rare = rare, epic = epic](auto& info) {
            info.present = { 0, 0, 0b1100 };
            info.raretime = rare;
            info.epictime = epic;
        });
        EXPECT_EQ(draws->hasFreeCard(), free) << rare << ' ' << epic;
    }
    // Neither time has run out after the last case, so only the ticket can make the draw free.
    tellBag({ { DrawCardManager::kTicketItem, 1 } });
    EXPECT_TRUE(draws->hasFreeCard());
}

TEST_F(DrawingTest, OnlyTimeMakesADrawFree)
{
    constexpr int kWeek = 7 * 24 * 3600;
    step(0); // updates the game's clock, which stands still between steps
    draws->setRareTime(3);
    ZQCMD_CSC_GOD_GENERAL_INFOSC event;
    event.freeLeftTime = 3;
    draws->parseGodInfo(event);
    auto expectFree = [this](bool free) {
        EXPECT_EQ(draws->isFree(kDrawRare), free);
        EXPECT_EQ(draws->isFree(kDrawGodFree), free);
    };
    // Moving the device's clock a week forward must not end the wait, and moving it back must not
    // prolong it.
    Clock::adjust(kWeek);
    expectFree(false);
    Clock::adjust(-2 * kWeek);
    Clock::step(3.5); // the time passes while the game is in the background
    expectFree(false); // the remaining 3 s may be almost 4 s, because the server rounds down
    // This completes 4 s, the longest that a told 3 s can mean.
    Clock::step(0.5);
    expectFree(true);
    // Undoes the moves above: +1 - 2 + 1 weeks is 0, so later tests find the clock as it was.
    Clock::adjust(kWeek);
}

TEST_F(DrawingTest, AFreeDrawIsFreeOnceThoughTheServerSaysNothingMore)
{
    // Makes every kind free, draws once, lets the given answer happen and tells whether the draw
    // is still free. The type is set before the draw because the replies used here carry only a
    // result and don't name the kind.
    auto isFreeAfter = [this](DRAW_CARD_TYPE kind, const std::function<void()>& answer) {
        draws->setRareTime(0);
        draws->setEpicTime(0);
        tell<ZQCMD_CSC_GOD_GENERAL_INFOSC>([](auto&) {});
        draws->setType(kind);
        draws->drawOnce();
        answer();
        return draws->isFree(kind);
    };
    for (auto kind : { kDrawRare, kDrawEpic, kDrawGodFree, kDrawGodGold }) {
        EXPECT_FALSE(isFreeAfter(kind, [this] { answer<ZQCMD_CSC_CARDLOTTERY_DRAWSC>(0); }));
        EXPECT_TRUE(isFreeAfter(kind, [this] { answer<ZQCMD_CSC_CARDLOTTERY_DRAWSC>(4); })) << "refused";
        EXPECT_FALSE(isFreeAfter(kind, dropUnansweredRequests)) << "it may have been made";
    }
}

TEST_F(DrawingTest, TheDivineEventCountsOneLessAndPaysOnce)
{
    // The told number is reduced by one but never falls below 0; INT32_MIN would overflow if one
    // were simply subtracted.
    for (auto [told, shown] : { std::pair { 5, 4 }, { 0, 0 }, { INT32_MIN, 0 } }) {
        tell<ZQCMD_CSC_GOD_GENERAL_INFOSC>([told = told](auto& reply) { reply.drawTimes = told; });
        EXPECT_EQ(draws->getGodGenInfo().times, shown);
    }
    // Result 2 leaves the reward open, while result 1 closes it until the next login.
    answer<ZQCMD_CSC_GOD_GENERAL_REWARDSC>(2);
    EXPECT_TRUE(draws->canGetGodGenReward());
    answer<ZQCMD_CSC_GOD_GENERAL_REWARDSC>(1);
    EXPECT_FALSE(draws->canGetGodGenReward());
    draws->setGodRankTime(5);
    logIn(1);
    EXPECT_TRUE(draws->canGetGodGenReward());
    EXPECT_EQ(draws->getGodRankTime(), 0);
}

TEST_F(AlbumTest, ACategoryShowsItsFirstTenEnabledSeries)
{
    // A series' category is its hundreds minus one: 99 would give -1 and 400 gives 3, and neither
    // is a category of the album. Series 102 is disabled, which leaves 101 alone in category 0.
    addSeries(99).set_series_index(6);
    addSeries(400).set_background("meadow");
    addSeries(102).set_enable(0);
    for (int id = 210; id < 222; ++id)
        addSeries(id).set_series_index(3);
    useTable();
    // Category 1 has 13 series, 203 and 210 to 221, and is cut to ten. Its last entry, index 9, is
    // therefore 218.
    EXPECT_EQ(std::tuple(album->getSeriesNum(0), album->getSeriesNum(1), album->getSeriesNum(3)), std::tuple(1, 10, 0));
    EXPECT_EQ(album->getCardSeriesinfoByShowListIndex(1, 9)->series_id(), 218u);
    EXPECT_FALSE(album->getCardSeriesinfoByShowListIndex(1, 10));
    // Series 400 has its own background, 101 gets the default one and the unknown 5 gets an empty
    // string.
    EXPECT_EQ(
        album->getbgFullName(400) + album->getbgFullName(101) + album->getbgFullName(5), "meadow.pngkapaipu_bg01.png");
    EXPECT_EQ(album->getseriesNumFullPath(210) + album->getseriesNumFullPath(99), "kapaipu_3.png");

    download("card_gallery.proto.dat", "damaged");
    // Keeps the bundle's own table from being read in place of the damaged download. A failed read
    // must also clear the series that were loaded before.
    useBundle(folder.path().string());
    EXPECT_EQ(album->readLocalData(), -1);
    EXPECT_EQ(album->getSeriesNum(1), 0);
    // The bundle's path has to be put back, or later tests would look for their tables in this
    // folder.
    useBundle(bundlePath());
}

TEST_F(AlbumTest, APageBeginsARowWithEachClass)
{
    constexpr int _ = CardCollectManager::kEmptyCell;
    tellGenerals({ 2 }, { 3 });
    // Class 5 fills the first row, owned cards first, and class 4 starts the second. A card the
    // player lacks appears as ~id, which unlike a minus sign can also mark id 0. The lost general
    // 3 counts as owned.
    EXPECT_EQ(album->getCardItemsIdArrayByQuality(101, 5), (Numbers { 2, ~1, _, _, _, 3, _, _, _, _ }));
    // At width 2 the first row is exactly full and needs no padding.
    EXPECT_EQ(album->getCardItemsIdArrayByQuality(101, 2), (Numbers { 2, ~1, 3, _ }));
    // Category and slot give the id as (category + 1) * 100 + slot. Category -1 with slot 101
    // would also lead to 101 and must be refused; a width of 0 gives no cells.
    for (auto [category, slot, width, cells] : { std::array { 0, 1, 5, 10 }, { 0, 1, 1, 3 }, { 0, 1, 0, 0 },
             { 0, 2, 5, 0 }, { 2, 0, 5, 0 }, { -1, 101, 5, 0 } })
        EXPECT_EQ(album->getCardTotalNumByQuality(category, slot, width), cells) << category << slot << width;
}

TEST_F(AlbumTest, LostGeneralsCountAndEquipmentOnlyInTheBag)
{
    // Nothing is owned yet, so these are all ~id, and applying ~ again gives the real id.
    auto heirlooms = album->getCardItemsIdArrayByQuality(300, 5);
    ASSERT_GE(heirlooms.size(), 2u);
    tellGenerals({ 0, 1, 4 }, { 3 });
    // Two copies of one piece count as 2 below, yet only one cell of the page changes.
    tellBag({}, { ~heirlooms[1], ~heirlooms[1] });
    EXPECT_EQ(album->getCardCollectNum(0, 1), 0) << "until they are counted";
    album->initCardCollectNum();
    EXPECT_EQ(
        std::tuple(album->getCardCollectNum(0, 1), album->getCardCollectNum(1, 3), album->getCardCollectNum(2, 0)),
        std::tuple(2, 1, 2));
    // Owned equipment keeps its place on the page, unlike generals, where the owned ones move to
    // the front.
    heirlooms[1] = ~heirlooms[1];
    EXPECT_EQ(album->getCardItemsIdArrayByQuality(300, 5), heirlooms);
    tellClaims(0);
    // The count of 2 comes from copies of one piece and doesn't earn the first award, though that
    // needs two cards.
    EXPECT_FALSE(album->isSeriesAwardAvailable(300));
}

TEST_F(AlbumTest, ClaimsLeadAlongTheChainAndLightTheBadge)
{
    // Generals 1 and 3 are two cards of series 101: enough for award 10, one short for award 11.
    tellGenerals({ 1 }, { 3 });
    auto* view = open(kAlbumView);
    // The claims say how many steps of the chain are done. Two or more lead past its end and give
    // -1, as does a series without a place. Only the award that needs two cards lights the badge.
    for (auto [claims, places, award, cards] :
        { std::array { 0, 22, 10, 2 }, { 1, 22, 11, 3 }, { 2, 22, -1, -1 }, { 255, 22, -1, -1 }, { 0, 21, -1, -1 } }) {
        tellClaims(claims, places);
        EXPECT_EQ(std::tuple(album->getRewardProgressID(101), album->getCardNextNum(101)), std::tuple(award, cards));
        EXPECT_EQ(badge(), cards == 2);
        EXPECT_EQ(view->notes(), "refresh ");
    }
}

TEST_F(AlbumTest, ClaimsAreKeptForEachPlayerAndNoFileCanHangTheGame)
{
    auto first = UserManager::Instance()->getGuid();
    tellClaims(1);
    logIn(1);
    // The other player has no stored claims, and those of the first must not show through.
    EXPECT_EQ(album->getRewardProgressID(101), -1);
    logIn(first);
    EXPECT_EQ(album->getRewardProgressID(101), 11);

    cardCollectRewardProgress::cardRewardProgressArray forged;
    // Every place claims about four billion steps, and award 11 now leads to itself, so following
    // the claims literally would take far too long. The file has to be written before useTable()
    // logs in and reads it.
    forged.mutable_award_index()->Resize(30, UINT32_MAX);
    ModelParseUtil::save_message_to_path(forged, UserManager::Instance()->playerFile("cardCollectReward_%llu.bin"));
    table.mutable_collectawards(1)->set_next_collect_target(11);
    useTable();
    EXPECT_EQ(album->getRewardProgressID(101), 11);
}

TEST_F(AlbumTest, AnAwardIsToldByItsKind)
{
    // Copied as a string, because useTable() below loads the managers' data anew.
    auto ticket = ItemManager::Instance()->getItemInfo(DrawCardManager::kTicketItem)->name();
    // Told once; the claims are kept for the player and survive each login in the loop.
    tellClaims(0);
    // Kind 0 is a general, 1 an item, 2 experience and 3 gold. An unknown id or kind gives an
    // empty string, without even the leading word.
    for (auto& [kind, id, told] : { std::tuple { 0, 2, std::string("General 2X7") }, { 0, 77, "" },
             { 1, DrawCardManager::kTicketItem, ticket + "X7" }, { 1, 77, "" }, { 2, 0, text(kTextExperience) + "7" },
             { 3, 0, text(kTextGoldReward) + "7" }, { 4, 0, "" } }) {
        table.mutable_collectawards(0)->set_award_type(kind);
        table.mutable_collectawards(0)->set_award_id(id);
        useTable();
        EXPECT_EQ(album->getRewardItemNameStr(101), told.empty() ? "" : text(kTextReward) + ':' + told);
    }
}

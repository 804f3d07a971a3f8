/*
 * Checks a general's gifts from the list on offer to her answer: what is offered and at which
 * price, how the reply to a present changes the stock and the open screens, which gift is today's
 * favourite, and what the requests contain. Stock comes in through presents or sync and is reduced
 * by the replies that give pushes, so each expectation rests on the steps before it in the same
 * test.
 */
#include "Base/TextIds.h"
#include "engine/base/clock.h"
#include "ModelManager/affection/AffectionRequests.h"
#include "ModelManager/things/ContentKinds.h"
#include "tests/affection/affection_test.h"

using namespace CProto;

namespace {

class GiftTest : public CourtingTest {
protected:
    Ids offered(int general, USER_EMOTION_PRESENT_TYPE tab)
    {
        Ids all;
        for (auto& row : affection->getGenGiftsInfo(general, tab))
            all.push_back(row.giftID);
        return all;
    }
    // A result of 2 is a present that was accepted, and left is the number still owned after it.
    Notes give(Gift gift, int left, bool favourite = false)
    {
        push<ZQCMD_CSC_GENERAL_PRESENTSC>([=](auto& reply) {
            reply.result = 2;
            reply.favourite = favourite;
            reply.present = gift;
            reply.left = left;
        });
        return Witness::notes();
    }
};

TEST_F(GiftTest, OwnedGiftsComeFirstAndFreeOnesOnlyThen)
{
    EXPECT_EQ(offered(kHer, kOrdinaryPresent), (Ids { kTea, kCake, kScarf }));
    // Owned gifts move to the front. kPebble is offered only while it is owned, and kTea with a
    // count of 0 isn't stored, so two presents remain of three.
    presents({ { 0, kPebble, 1, 1 }, { 1, kScarf, 2, 1 }, { 2, kTea, 0, 1 } });
    EXPECT_EQ(affection->getPresentInfos().size(), 2u);
    EXPECT_EQ(offered(kHer, kOrdinaryPresent), (Ids { kScarf, kPebble, kTea, kCake }));
    presents({ { 0, kPebble, -1, 1 } });
    EXPECT_EQ(offered(kHer, kOrdinaryPresent), (Ids { kScarf, kTea, kCake }));

    auto rows = affection->getGenGiftsInfo(kHer, kOrdinaryPresent);
    EXPECT_EQ((Ids { rows[0].count, rows[0].getAdmire(), rows[0].getPrice().coin, rows[1].getPrice().coin }),
        (Ids { 2, int(kScarf) + kHer, GiftCellInfo::kGold, GiftCellInfo::kSilver }));

    EXPECT_EQ(offered(kHer, kBreakPresent), Ids { kLocket });
    EXPECT_EQ(offered(kHim, kBreakPresent), Ids { kBand });
    EXPECT_EQ(offered(kHer, kNoPresents), Ids {});
    EXPECT_EQ(takeTip(), "");
    EXPECT_EQ(offered(kHer, kClosedPresentTab), Ids {});
    EXPECT_EQ(takeTip(), text(kTextNotOpenYet));
}

TEST_F(GiftTest, AGeneralThanksAsSheFeels)
{
    meet();
    game->ShowPopup(kGiftView);
    sync({ Part::Presents, Part::Purchases }, [](Sync& sync) {
        sync.presents = { { 5, kTea, 3, 1 }, { 6, kCake, 1, 1 }, { 7, kPebble, 1, 1 } };
    });
    EXPECT_EQ(Witness::notes(), (Notes { "purchases", "gifts" }));

    EXPECT_EQ(give(kTea, 2), (Notes { "gifts", "says thanks" }));
    EXPECT_EQ(give(kTea, 1, true), (Notes { "gifts", "bubble 2", "says today of all days" }));
    EXPECT_EQ(give(kCake, 0), (Notes { "gifts", "bubble 1", "says lovely" }));
    // kCake stays on offer with none left, so the list was only refreshed for it. kPebble
    // disappears with its last piece, and the list starts again from the top.
    EXPECT_EQ(give(kPebble, -1), Notes { "gifts from the top" }) << "its row is gone";
    EXPECT_EQ(give(kPebble, 0), Notes { "gifts" });
    // kScarf isn't owned here, so the reply neither adds it to the presents nor makes her speak.
    EXPECT_EQ(give(kScarf, 4), Notes { "gifts" });
    ASSERT_EQ(affection->getPresentInfos().size(), 1u);
    EXPECT_EQ(affection->getPresentById(kTea), 1);

    // With the result left unset the reply is a refusal: only a tip appears, and the count stays
    // at 1.
    push<ZQCMD_CSC_GENERAL_PRESENTSC>([](auto& refusal) { refusal.present = kTea; });
    EXPECT_EQ(takeTip(), text(kTextGiftNotGiven));
    EXPECT_EQ(Witness::notes(), Notes {});
    EXPECT_EQ(affection->getPresentById(kTea), 1);
}

TEST_F(GiftTest, TheFavouriteFollowsTheDayOfTheWeek)
{
    EXPECT_EQ(affection->getCurGenTodayGiftName(), "NIL");
    using Row = generalAdmire::generalAdmireInfo;
    int gift = 0;
    // Sunday gets gift 0 and Saturday gift 6, so the id of the favourite equals the number of the
    // weekday. Seven steps of one day reach each of them once, whatever day the test starts on.
    for (auto day : { &Row::set_suntoolid, &Row::set_montoolid, &Row::set_tuetoolid, &Row::set_wedtoolid,
             &Row::set_thutoolid, &Row::set_fritoolid, &Row::set_sattoolid })
        std::invoke(day, table.mutable_generaladmireinfos(0), gift++);
    load();
    for (int day = 0; day < 7; ++day) {
        engine::Clock::step(24 * 3600);
        EXPECT_EQ(affection->getGenTodayGiftID(kHer), affection->getTodayWeek());
    }
    affection->setcurGeneralID(-1);
    EXPECT_EQ(affection->getCurGenTodayGiftName(), std::nullopt);
}

TEST_F(GiftTest, IconsFindAndOpenAGift)
{
    EXPECT_EQ(findContent(kIconGift, kTea).value().icon, "publish/Equip/GiftIcon/wrapped.png");
    EXPECT_FALSE(findContent(kIconGift, 99));
    openContent(kIconGift, kTea);
    EXPECT_EQ(game->CurViewID(), kGiftOriginView);
    EXPECT_EQ(affection->getOriGiftID(), kTea);
}

// The order of the functions' arguments differs from the order of the messages' fields.
TEST_F(GiftTest, RequestsPutEachNumberInItsPlace)
{
    namespace factory = DataPacketFactory;
    // The four numbers differ, so two swapped fields would show.
    factory::SendGeneralGift(1, 2, 3, 4);
    auto given = sent<ZQCMD_CSC_GENERAL_PRESENTCS>().second;
    EXPECT_EQ((std::vector<unsigned> { given.general_id, given.table_index, given.present, given.type }),
        (std::vector<unsigned> { 1, 2, 3, 4 }));
    factory::SendBuyGift(1, 2);
    auto bought = sent<ZQCMD_CSC_PRESENT_SHOPCS>().second;
    EXPECT_EQ((Ids { bought.general_id, int(bought.present) }), (Ids { 1, 2 }));
    factory::SendChatStory(1, 2, 3, 4);
    auto chosen = sent<ZQCMD_CSC_CHAT_STORYCS>().second;
    EXPECT_EQ((Ids { chosen.general_id, chosen.scenario, int(chosen.story), chosen.option }), (Ids { 1, 2, 3, 4 }));
    factory::SendGeneralAdmireReview(1);
    EXPECT_EQ(sent<ZQCMD_CSC_GENERAL_ADMIRE_REVIEWCS>().first.sequence, 0) << "nobody waits for an answer";
}

}

/*
 * Tests composing equipment from fragments: piles show what the bag offers, five slots hold what
 * the player has chosen, and the server's reply settles the result. The manager outlives each
 * test, so the fixture fills the bag, clears the slots and lists the piles anew. A recording
 * screen turns its calls into one string, which lets a test check which parts are redrawn and in
 * which order.
 */
#include "Base/TextIds.h"
#include "ModelManager/things/MixManager.h"
#include "network/protocol/ItemMessages.h"
#include "tests/things/things.h"

using namespace CProto;

namespace {

// Each call appends a word and a space. A pile is written as index=count, and an exclamation mark
// after the cost means that the player can't afford it.
struct ComposeScreen : TestView, ComposeView {
    static ComposeScreen* create() { return engine::make<ComposeScreen>(); }
    void refreshSelect(bool) override { told += "slots "; }
    void refreshCost(int cost, bool affordable) override { told += std::to_string(cost) + (affordable ? " " : "! "); }
    void refreshSuipianList() override { told += "piles "; }
    void setSuipianCellCntByIdx(const _stEquipSource& pile, int index) override
    {
        told += engine::format("%d=%d ", index, pile.count);
    }
    void playMixSucAni() override { told += "success "; }
    std::string told;
};

class ComposeTest : public ThingTest {
protected:
    ComposeTest()
    {
        // Only the first three stacks have quality 4, so the pole pieces don't appear in the list
        // below. Piles are ordered from the smallest to the largest: rocket 1, nest 2, hammer 6.
        sync({ { 1, kHammerPiece, 6 }, { 2, kRocketPiece, 1 }, { 3, kNestPiece, 2 }, { 4, kPolePiece, 3 } });
        mix->clearAll();
        mix->updateSuipianListByTag(4);
    }

    Ids piles() const
    {
        // Walks up to the first index without a pile, so it also shows that the list ends where it
        // should.
        Ids counts;
        for (int i = 0; auto* pile = mix->getEquipSuipianSourceByIdx(i); ++i)
            counts.push_back(pile->count);
        return counts;
    }
    // Returns the record and empties it, so each check sees only what happened since the one
    // before.
    std::string told() { return std::exchange(screen->told, {}); }

    MixManager* mix = MixManager::Instance();
    ComposeScreen* screen = open<ComposeScreen>(kComposeView);
};

TEST_F(ComposeTest, PiecesMoveBetweenPilesAndSlots)
{
    EXPECT_EQ(piles(), (Ids { 1, 2, 6 }));
    EXPECT_FALSE(mix->getSelectBySuipianIdx(0));
    // A selection moves as much of the pile as fits: both nest pieces go, and the pile is redrawn
    // with 0.
    mix->selectBySuipianIdx(1, MixManager::kRedrawSlots | MixManager::kRedrawPile);
    EXPECT_EQ(told(), "slots 1=0 ");
    // Three slots are still free. One rocket piece and two hammer pieces fill them, which leaves
    // 0, 0 and 4.
    mix->onAuto();
    EXPECT_EQ(told(), "0=0 1=0 2=4 slots ");
    mix->unSelectBySuipanIdx(1, true);
    EXPECT_EQ(told(), "slots 1=1 ");
    // Neither a negative index nor 5, one past the last slot, may change or redraw anything.
    for (int nowhere : { -1, 5 }) {
        mix->selectBySuipianIdx(nowhere, MixManager::kRedrawPile);
        mix->unSelectBySuipanIdx(nowhere, true);
    }
    // Slot 1 is already empty, so this returns nothing. The next call puts one hammer piece into
    // it, which takes that pile from 4 to 3.
    mix->unSelectBySuipanIdx(1, false);
    mix->selectBySuipianIdx(2, 0);
    EXPECT_EQ(told(), "");
    EXPECT_EQ(piles(), (Ids { 0, 1, 3 }));
    EXPECT_EQ(mix->getSelectEquipSuipianByIdx(1)->itemId, kHammerPiece);
    mix->refreshMainScene(true);
    EXPECT_EQ(told(), "slots 1000! ");
}

TEST_F(ComposeTest, FivePiecesAreSentEvenAfterTheBagHasChanged)
{
    mix->onMix();
    EXPECT_EQ(dialogText(), StringManager::GetString(kTextChooseFragments));
    mix->selectBySuipianIdx(0, 0);
    mix->onMix();
    EXPECT_EQ(dialogText(), StringManager::GetString(kTextChooseMoreFragments));

    mix->onAuto();
    // The bag loses pieces that are already in the slots. The request must still be built from the
    // slots.
    sync({ { 2, 0 }, { 3, 0 }, { 1, kHammerPiece, 4 } });
    mix->onMix();
    auto request = sent<ZQCMD_CSC_EQUIP_PIECE_COMPOSECS>().second;
    Ids pieces;
    for (auto& piece : request.pieces)
        pieces.push_back(int(piece.itemid * piece.count));
    EXPECT_EQ(request.quality, 4);
    EXPECT_EQ(pieces, (Ids { kRocketPiece, kNestPiece, kNestPiece, kHammerPiece, kHammerPiece }));

    told();
    // A failed reply keeps all five pieces in their slots and draws nothing. The successful one
    // below empties them and lists the piles from the bag, where only 4 hammer pieces are left.
    tell<ZQCMD_CSC_EQUIP_PIECE_COMPOSESC>([](auto& reply) { reply.result = 1; });
    EXPECT_EQ(mix->getSelectCnt(), 5);
    tell<ZQCMD_CSC_EQUIP_PIECE_COMPOSESC>([](auto& reply) { reply.equip_id = kHammer; });
    EXPECT_EQ(told(), "success piles ");
    EXPECT_EQ(mix->getSelectCnt(), 0);
    EXPECT_EQ(piles(), Ids { 4 });
    EXPECT_EQ(mix->getRetItemIDs(), Ids { kHammer });
}

// A pole takes 20 pieces, and at least 10 must be real: 9 fail even with 99 amber spar. With 10
// pieces, 11 spar are enough and 10 are not. The violet spar is there in each case and never
// helps.
TEST_F(ComposeTest, SparMakesUpForHalfOfThePieces)
{
    for (auto [held, spar, enough] :
        { std::tuple { 20, 0, true }, { 10, 10, false }, { 10, 11, true }, { 9, 99, false }, { 19, 0, false } }) {
        sync({ { 4, kPolePiece, held }, { 5, kAmberSpar, spar }, { 6, kVioletSpar, 99 } });
        EXPECT_EQ(mix->canSuipianMix(kPolePiece), enough) << held << " and " << spar;
    }
    EXPECT_FALSE(mix->canSuipianMix(kVioletSpar));
}

}

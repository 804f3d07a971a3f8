/*
 * Tests how generals are trained, practise, teach each other, gain fates and travel. A test makes
 * its choices on the manager and calls the action, then reads the request with sent() and plays
 * the server's part with serve(). What the reply has caused is read from the manager or from a
 * view that records its callbacks. sentNothing() checks the choices that must not reach the
 * server.
 */
#include "Base/TextIds.h"
#include "Framework/ViewIds.h"
#include "Model/generalTravel.pb.h"
#include "Model/item.pb.h"
#include "ModelManager/generals/WanderManager.h"
#include "ModelManager/generals/YuanManager.h"
#include "ModelManager/things/ItemManager.h"
#include "network/protocol/GeneralGrowthMessages.h"
#include "network/protocol/TravelMessages.h"
#include "tests/generals/table.h"

using namespace CProto;

namespace {

// Stands in for the screens of training, practice and teaching, and notes what they are told. The
// callbacks share one counter, so a test can tell how many results were shown but not which
// callback brought them.
class CultivationView : public TestView, public TrainingListener, public PractiseListener, public TransmitListener {
public:
    static CultivationView* create() { return engine::make<CultivationView>(); }
    void showRET() override { ++results; }
    void showAttributes() override { }
    void showCCBResult(bool) override { ++results; }
    void playParticles(bool) override { ++results; }
    void setPreTransitqueryInfo(int, const std::string& returned) override { preview = returned; }

    int results = 0;
    std::string preview;
};

class CultivationTest : public GeneralsTest {
protected:
    // Opens the view for a general. The choice must be made on the general manager before
    // initFromGeneralMgr() takes it over, and both come before the popup.
    CultivationView* open(unsigned id, int general = 5)
    {
        ViewRegistry::add(id, CultivationView::create);
        generals->setGeneralDetailData(general);
        yuan->initFromGeneralMgr();
        return engine::as<CultivationView>(game->ShowPopup(id));
    }

    YuanManager* yuan = YuanManager::Instance();
};

TEST_F(CultivationTest, ASoulStandsForItsGeneral)
{
    giveGenerals({}, { { 30, 1 }, { 40, 1 } });
    // Positions count from 0, so position 1 is the soul of general 40. Position 2 lies past the
    // two souls, and the number itself is then taken as the general.
    for (auto [position, general] : { std::pair { 1, 40 }, { 2, 2 } }) {
        generals->setGeneralDetailData(position, kDetailOfSoul);
        yuan->initFromGeneralMgr();
        EXPECT_EQ(yuan->getGeneralID(), general);
    }
}

TEST_F(CultivationTest, TheLastTrainingThatWorkedIsConfirmed)
{
    auto* screen = open(kTrainingView);
    yuan->setTrainingType(kSpecialTraining);
    yuan->setTrainingTimes(10);
    // This value isn't taken: the request below still asks for 10 times.
    yuan->setTrainingTimes(5);
    yuan->training();
    auto request = sent<ZQCMD_CSC_TRAININGCS>().second;
    EXPECT_EQ(std::tuple(request.general_id, request.type, request.times), std::tuple(5, 1, 10));

    ZQCMD_CSC_TRAININGSC reply;
    reply.general_id = 6;
    reply.serial = 77;
    reply.changes = { { 1, -3 } };
    serve(reply);
    // From here on the reply reports a failure. It must neither reach the screen nor replace the
    // earlier result, so general 6, the change of -3 and serial 77 stay for the confirmation.
    reply.result = 1;
    reply.general_id = 7;
    serve(reply);
    EXPECT_EQ(screen->results, 1);
    EXPECT_EQ(yuan->getGeneralID(), 6);
    EXPECT_EQ(yuan->getTrainResult().changes[0].change, -3);
    yuan->trainingConfirm(true);
    EXPECT_EQ(sent<ZQCMD_CSC_TRAINING_CONFIRMCS>().second.serial, 77);

    // With -1 no general is chosen, and training() must not send a request.
    open(kTrainingView, -1);
    yuan->training();
    EXPECT_TRUE(sentNothing());
}

TEST_F(CultivationTest, PracticeAndItsRebuildingShowTheirSuccess)
{
    auto* screen = open(kPracticeView);
    // This switch decides which of two requests practise() sends, so it is set before each call.
    yuan->setIsRebuild(true);
    yuan->practise();
    EXPECT_EQ(sent<ZQCMD_CSC_GENERAL_PRACTICE_REBUILDCS>().second.general_id, 5);
    serve(ZQCMD_CSC_GENERAL_PRACTICE_REBUILDSC());
    yuan->setIsRebuild(false);
    yuan->practise();
    EXPECT_EQ(sent<ZQCMD_CSC_GENERAL_PRACTICECS>().second.general_id, 5);
    ZQCMD_CSC_GENERAL_PRACTICESC reply;
    serve(reply);
    reply.result = 5;
    serve(reply);
    // Three replies came, but the one with result 5 isn't shown.
    EXPECT_EQ(screen->results, 2);
}

TEST_F(CultivationTest, ATransmissionNeedsAGiver)
{
    auto* screen = open(kTeachingView);
    // -1 means that no giver is chosen. Neither the transmission nor its preview may be asked for
    // then, and the player gets a tip instead.
    yuan->setTransmitIndex(-1);
    yuan->transmit();
    yuan->pre_transmit_query();
    EXPECT_TRUE(sentNothing());
    // Lets the game run on so that the tip is on the screen before its label is read.
    tick();
    EXPECT_EQ(engine::as<engine::Label>(engine::findMember("tipString"))->getString(),
        StringManager::GetString(kTextChooseTeacher));

    yuan->setTransmitIndex(9);
    yuan->setTransmitType(kSpecialTransmit);
    yuan->transmit();
    auto request = sent<ZQCMD_CSC_KUNGFU_TRANSMITCS>().second;
    EXPECT_EQ(std::tuple(request.picked_general, request.general_id, request.type), std::tuple(9, 5, 1));
    for (uint16_t result : { 0, 3, 8 }) {
        ZQCMD_CSC_KUNGFU_TRANSMITSC reply;
        reply.result = result;
        serve(reply);
    }
    // Two of the three results are shown. The count doesn't tell which one was left out.
    EXPECT_EQ(screen->results, 2);
}

TEST_F(CultivationTest, ThePreviewListsWhatComesBack)
{
    // Gives general 9 a name for the preview, and must come before logIn().
    addRow(9);
    logIn();
    auto* screen = open(kTeachingView);
    constexpr uint32_t kItem = 4446001;
    auto souls = "General 9" + StringManager::GetString(kTextSouls) + "x2",
         comma = StringManager::GetString(kTextComma);
    auto item = ItemManager::Instance()->getItemInfo(kItem)->name() + "x3";
    // An item with a count of 0 and the unknown item 1 are left out, so the first case tells only
    // the three pieces of kItem. The same item sent twice is listed twice, not added up to 6. A
    // soul count of -2 counts as none, and with no items the text is that for nothing.
    struct {
        int souls;
        List<TransmitItemReturn> items;
        std::string text;
    } cases[] = {
        { 0, { { kItem, 0 }, { 1, 5 }, { kItem, 3 } }, item },
        { 2, {}, souls },
        { 2, { { kItem, 3 }, { kItem, 3 } }, souls + comma + item + comma + item },
        { 2, { { 1, 5 } }, souls + comma },
        { -2, {}, StringManager::GetString(kTextNothing) },
    };
    for (auto& [count, items, text] : cases) {
        ZQCMD_CSC_KUNGFU_TRANSMIT_QUERYSC reply;
        reply.soul_general = 9;
        reply.soul_count = count;
        reply.returned = items;
        serve(reply);
        EXPECT_EQ(screen->preview, text);
    }
}

TEST_F(CultivationTest, AnAddedFateIsChosenByCardAndSlot)
{
    auto* offered = table.add_generaladditionfates();
    offered->set_id(12);
    offered->set_relation_type(kEquipmentCard);
    offered->set_quality(2);
    logIn();
    open(kFateView);
    yuan->setListType(kEquipmentCard);
    yuan->setCardID(1000001);
    // Collects the fates on offer for the list type and the card, so both must be set before.
    yuan->setFateData();
    GeneralManager::Instance()->readLocalData(); // must not change the fates that the screen offers
    // Both slots lie outside the offer, so addition() must not send a request.
    for (int slot : { 7, -2 }) {
        yuan->setFateIndex(slot);
        yuan->addition();
        EXPECT_TRUE(sentNothing()) << slot;
    }
    yuan->setFateIndex(1);
    yuan->addition();
    auto request = sent<ZQCMD_CSC_GENERAL_ADD_ADDITION_FATECS>().second;
    // The request names the fate by its ID 12, not by the slot that was chosen.
    EXPECT_EQ(std::tuple(request.general_id, request.fate, request.card), std::tuple(5, 12u, 1000001u));

    ViewRegistry::add(kFateResultView, TestView::create);
    // A text of 511 characters is kept whole, and one of 512 is cut to 511. The empty reply brings
    // 3 stars, but it is dropped: the text and the 2 stars of the round before stay, and no view
    // opens.
    for (auto [length, stars] : { std::pair { 511u, 1 }, { 512u, 2 }, { 0u, 2 } }) {
        ZQCMD_CSC_GENERAL_ADD_ADDITION_FATESC reply;
        reply.desc = std::string(length, 'x');
        reply.stars = int8_t(length ? stars : 3);
        serve(reply);
        EXPECT_EQ(yuan->getFateContent().size(), 511u);
        EXPECT_EQ(yuan->getFateStar(), stars);
        EXPECT_EQ(view(kFateResultView) != nullptr, length > 0);
        // Closed after each round, or the view of an earlier reply would still be there in the
        // last one.
        game->ClosePopup(kFateResultView);
    }
}

TEST_F(GeneralsTest, ATravelFollowsTheServersWord)
{
    auto* travel = WanderManager::Instance();
    auto& state = travel->getStateInfo();
    ZQCMD_CSC_GENERALTRAVEL_DETAILSC detail;
    detail.place = 2;
    detail.times = 1;
    detail.general_id = 5;
    serve(detail);
    EXPECT_EQ(state.curplace(), 2u);
    // The place of the first detail is taken, but its general counts only when the state says that
    // somebody travels.
    EXPECT_NE(state.generalid(), 5u) << "nobody travels";
    detail.state = 2;
    serve(detail);
    EXPECT_EQ(state.generalid(), 5u);

    // The first reply names the place where the travel already is, and the second has failed, so
    // neither is a change. Place 0 is one, also when it comes a second time.
    for (auto [result, place, changed] :
        { std::tuple { 0, 2, false }, { 1, 3, false }, { 0, 0, true }, { 0, 0, true } }) {
        ZQCMD_CSC_GENERALTRAVEL_USEMONEYSC paid;
        paid.result = uint16_t(result);
        paid.place = int8_t(place);
        serve(paid);
        EXPECT_EQ(travel->isPlaceChanged(), changed) << place;
    }

    ZQCMD_CSC_GENERALTRAVEL_BEGINSC begun;
    serve(begun);
    begun.result = 5;
    begun.place = 4;
    serve(begun);
    // Only one of the two replies raises the times, from 1 to 2. The place 4 is taken even though
    // its reply has result 5.
    EXPECT_EQ(std::tuple(travel->getTravelState(), state.traveltimes(), state.curplace()), std::tuple(1, 2u, 4u));

    serve(ZQCMD_CSC_GENERALTRAVEL_GETREWARDSC());
    EXPECT_EQ(std::tuple(travel->getTravelState(), travel->getLastResult(), state.curplace()), std::tuple(0, 1, 1u));
    // The greatest value stands for no friend.
    EXPECT_EQ(state.friendguid(), UINT32_MAX);
    detail.state = 3;
    serve(detail);
    // The detail still says place 2, but in state 3 the place stays at 1, where the reward has put
    // it.
    EXPECT_EQ(std::tuple(travel->getTravelState(), state.curplace()), std::tuple(3, 1u));
}

}

// Chats, dates and mini-games with generals.

#include "Base/TextIds.h"
#include "engine/base/random.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/trade/ShopManager.h"
#include "tests/affection/affection_test.h"

using namespace CProto;

namespace {

// Makes story picks predictable: the constructor fills the chat table and replaces the random
// source with `dice`, which is read anew at each draw.
class ChatTest : public CourtingTest {
protected:
    ChatTest()
    {
        // Id 21 offers a choice of two stories, 30 is known but empty, and 31 holds text that is
        // no number, which is expected to read as story 0.
        for (auto [id, list] : { std::pair { 11, "110" }, { 12, "120" }, { 21, "210|211" }, { 30, "" }, { 31, "x" } }) {
            auto* stories = chats.add_chatstoryinfos();
            stories->set_chatstoryid(id);
            stories->set_chatstorylist(list);
        }
        engine::Random::replace([this] { return dice; });
    }
    // The replaced source holds `this`, so a draw after the fixture's end would read a destroyed
    // `dice`.
    ~ChatTest() override { engine::Random::replace(nullptr); }

    void choices(const char* text)
    {
        table.mutable_generaladmireinfos(0)->set_chatstoryid(text);
        load();
    }

    int dice = 0;
};

TEST_F(ChatTest, TheStoryComesFromTheFirstEntryThatFits)
{
    struct Case {
        const char* choices;
        int level;
        bool sameSex;
        int story;
    };
    dice = 7;
    // An entry is highest level, list, list for the same sex. With "3-11-12|6-21-22", level 3
    // still fits the first entry and gives 110, or 120 for the same sex. Level 4 falls to list 21,
    // where 7 modulo 2 picks the second story, 211, and level 7 is past both entries. The unknown
    // list 99 is passed over, but an entry with a part missing ends the search with -1, and so
    // does the empty list 30, though a later entry would fit.
    for (auto c : { Case { "3-11-12|6-21-22", 3, false, 110 }, { "3-11-12|6-21-22", 3, true, 120 },
             { "3-11-12|6-21-22", 4, false, 211 }, { "3-11-12|6-21-22", 7, false, -1 },
             { "3-99-99|6-11-12", 0, false, 110 }, { "3-11|6-21-22", 4, false, -1 },
             { "3-30-30|6-11-12", 0, false, -1 }, { "3-31-31", 0, false, 0 }, { "", 0, false, -1 } }) {
        choices(c.choices);
        EXPECT_EQ(affection->pickChatStory(kHer, c.level, c.sameSex), c.story) << c.choices << " at " << c.level;
    }
}

// The lookup made before she has a score yields 0, and that 0 is remembered too: the score alone
// doesn't change it, clearing does. With `dice` at 0, the pick is then 210, the first of list 21.
TEST_F(ChatTest, AStoryStaysChosenUntilItIsTold)
{
    choices("9-21-12");
    EXPECT_EQ(affection->getChatIDByGenID(kHer), 0);
    scores({ { kHer, 0 } });
    EXPECT_EQ(affection->getChatIDByGenID(kHer), 0);
    affection->clearChatIDByGenID(kHer);
    EXPECT_EQ(affection->getChatIDByGenID(kHer), 210);
    // A new draw would now give 211, so the 210 further down shows that the old choice was kept.
    dice = 1;

    meet();
    answer<ZQCMD_CSC_CHAT_STORY_CHECKSC>(2);
    answer<ZQCMD_CSC_CHAT_STORY_CHECKSC>(1);
    game->ShowPopup(kStoryView);
    answer<ZQCMD_CSC_CHAT_STORYSC>(1);
    // Reading the notes also empties them, so the next comparison lists just what happened after
    // this one.
    EXPECT_EQ(Witness::notes(), (Notes { "chat 0", "chat 1", "story goes on" }));

    // The same story end arrives twice. In state Gifts it resets the state but keeps story 210; in
    // state Chat it also drops the choice, so the next lookup draws again and gets 211.
    affection->setState(EMOTION_STATE::Gifts);
    affection->onStoryCompleted(kAffectionChat, false);
    EXPECT_EQ(affection->getState(), EMOTION_STATE::Idle);
    EXPECT_EQ(affection->getChatIDByGenID(kHer), 210) << "that was no chat of hers";
    affection->setState(EMOTION_STATE::Chat);
    affection->onStoryCompleted(kAffectionChat, false);
    EXPECT_EQ(game->CurViewID(), kHome);
    EXPECT_EQ(Witness::notes(), (Notes { "head in", "talks" }));
    EXPECT_EQ(affection->getChatIDByGenID(kHer), 211);

    game->ShowPopup(kStoryView);
    affection->onStoryCompleted(kJealousy, false);
    EXPECT_EQ(game->CurViewID(), kHome);
    EXPECT_EQ(Witness::notes(), (Notes { "buttons in", "talks" }));
}

TEST_F(ChatTest, SmallTalkIsThatOfTheFirstRowForThisLevelAndSex)
{
    // A row with sex -1 fits whichever sex is asked for, so row order matters: at level 1, sex 1
    // finds "Sir" first, while 0 and -1 pass on to "Hello". At level 2 the first fitting row has
    // no lines, and the search ends there without reaching "Never said".
    for (auto [sex, level, line] :
        { std::tuple { 1, 1, "Sir" }, { -1, 1, "Hello" }, { -1, 2, "" }, { -1, 2, "Never said" } }) {
        auto* talk = chats.add_generaldefaultchatinfos();
        talk->set_generaladmireid(kHer);
        talk->set_sex(sex);
        talk->set_admirelevel(level);
        if (*line)
            talk->add_generaldefaultchat(line);
    }
    load();
    for (auto [sex, level, line] :
        { std::tuple { 1, 1, "Sir" }, { 0, 1, "Hello" }, { -1, 1, "Hello" }, { 1, 2, "-" }, { 1, 3, "-" } })
        EXPECT_EQ(affection->getDefualtChatMsgRandom(kHer, sex, level).value_or("-"), line);
}

// Starts with a date already agreed on, with kHim at kHill. `begin` enters it and `reward` plays
// the server's answer, so a test decides whether and when a result arrives.
class DateTest : public CourtingTest {
protected:
    DateTest()
    {
        Character::Instance()->setEnergy(5);
        sync({ Part::Dates }, [](Sync& sync) {
            sync.date_general = kHim;
            sync.date_scenario = kHill;
        });
    }
    bool begin() { return affection->onEnterDate(kDateStage, kHim, kHill); }
    void reward(int stars)
    {
        push<ZQCMD_CSC_CHAT_STORYSC>([=](auto& reply) {
            reply.result = 1;
            reply.reward.setsize(1);
            reply.reward[0].result = int8_t(stars);
            reply.reward[0].affection = 12;
        });
    }

    ResultManager* result = ResultManager::Instance();
};

TEST_F(DateTest, EachPlaceIsOfferedOnceFromItsLevelOn)
{
    // For her, kHill has rows at levels 2 and 1 but is listed once, with the feeling and the lines
    // of the first row: 1 and none. kTower needs level 3, and kHim's row for it doesn't count for
    // her. Without a row the feeling is -2, because -1 is a real value, as at kInn.
    for (auto [place, general, level, feeling] : { std::tuple { kHill, kHer, 2, 1 }, { kInn, kHer, 1, -1 },
             { kHill, kHer, 1, 0 }, { kTower, kHer, 3, 0 }, { kTower, kHim, 0, 0 } }) {
        auto* row = dates.add_dateaskinfos();
        row->set_senarioid(place);
        row->set_generaladmireid(general);
        row->set_admirelevel(level);
        row->set_datefeeling(feeling);
        if (feeling < 1)
            row->add_dateasklist("Why not");
    }
    load();
    EXPECT_EQ(affection->isSenarioOpenForDate(kHer, 2), (Ids { kHill, kInn }));
    EXPECT_EQ(affection->getGenSenarioPrefer(kHill, kHer), 1);
    EXPECT_EQ(affection->getGenSenarioPrefer(kHill, kHim), -2);
    EXPECT_EQ(affection->getDateTalkMsgRandom(kInn, kHer), "Why not");
    EXPECT_EQ(affection->getDateTalkMsgRandom(kHill, kHer), std::nullopt);
}

TEST_F(DateTest, OnlyResultOneGrantsADate)
{
    game->ChangeView(kGameScene, kAffectionPlaceView);
    meet();
    // The order matters: the 0 has to clear the kHill that the fixture agreed on, and the 2 has to
    // clear the kTower that the 1 has just set.
    for (int said : { 0, 1, 2 }) {
        push<ZQCMD_CSC_ASK_DATESC>([=](auto& reply) { reply.result = int8_t(said), reply.scenario = kTower; });
        answer<ZQCMD_CSC_DATE_ENTERSC>(said);
        EXPECT_EQ(affection->getDateScenarioID(), said == 1 ? kTower : -1);
        EXPECT_EQ(Witness::notes(), said == 1 ? (Notes { "date 1", "date story" }) : (Notes { "date 0", "list" }));
    }
}

TEST_F(DateTest, ItTakesAGeneralAndAStory)
{
    EXPECT_FALSE(affection->onEnterDate(kDateStage, -1, kHill));
    EXPECT_FALSE(affection->onEnterDate(kDateStage + 1, kHim, kHill));
    EXPECT_FALSE(affection->onEnterDate(kDateStage + 2, kHim, kHill));
    EXPECT_EQ(affection->getDateState(), DATE_STATE::None);
    Character::Instance()->setEnergy(0); // the server has taken it for this date
    EXPECT_TRUE(begin());
}

TEST_F(DateTest, ItsResultShowsWhenItsStoryEnds)
{
    reward(3);
    EXPECT_FALSE(result->getRcvDateResult()) << "outside a date";
    affection->setDirectVisit(true);
    // The arguments name kHer and kInn, but the date from the sync wins, and entering also resets
    // the direct visit.
    ASSERT_TRUE(affection->onEnterDate(kDateStage, kHer, kInn));
    EXPECT_EQ((Ids { affection->getcurGeneralID(), affection->getcurScenarioID(), affection->getDirectVisit() }),
        (Ids { kHim, kHill, false }))
        << "as it was agreed";
    reward(3);
    EXPECT_EQ(game->CurViewID(), kStoryView);
    affection->onStoryCompleted(kDate, false);
    EXPECT_EQ(game->CurViewID(), kBattleResultView);
    EXPECT_EQ(affection->getDateState(), DATE_STATE::Result);
    EXPECT_EQ(result->getAdmire(), 12);
    affection->onDateCompleted();
    EXPECT_FALSE(result->getRcvDateResult());
}

TEST_F(DateTest, AFailedOneLeadsBackToTheMap)
{
    using Course = std::function<void()>;
    // Three ways to end without a reward: no answer at all, an answer of -1, and a good answer
    // that a later refusal takes back.
    for (auto& course :
        { Course([] {}), Course([&] { reward(-1); }), Course([&] { reward(3), answer<ZQCMD_CSC_CHAT_STORYSC>(0); }) }) {
        game->ChangeView(kGameScene, kHome);
        result->setResultFlag(3); // simulates the result of an earlier battle
        ASSERT_TRUE(begin());
        course();
        affection->onStoryCompleted(kDate, false);
        EXPECT_EQ(game->CurViewID(), kWorldMapView);
        EXPECT_EQ(result->getResultFlag(), -1);
        EXPECT_EQ(affection->getDateState(), DATE_STATE::None);
    }
}

TEST_F(DateTest, ARefusedChatIsNotTheNextDatesResult)
{
    // Neither this refusal nor the battle's flag belongs to the date that starts next. No answer
    // comes for that date, so it must end on the map.
    answer<ZQCMD_CSC_CHAT_STORYSC>(0);
    result->setResultFlag(3); // after the refused chat, the player has won a battle
    ASSERT_TRUE(begin());
    affection->onStoryCompleted(kDate, true);
    EXPECT_EQ(game->CurViewID(), kWorldMapView);
}

// `grant` plays the server's answer to a request for a game; `reported` makes the manager send its
// report and reads general, token and masked score from the packet.
class MiniGameTest : public CourtingTest {
protected:
    void grant(int result)
    {
        push<ZQCMD_CSC_GENERAL_GAME_BEGINSC>([=](auto& reply) {
            reply.result = int8_t(result);
            reply.general_id = kHer;
            reply.token = 0x8000'0f0f;
        });
    }
    std::tuple<int, uint32_t, uint32_t> reported()
    {
        affection->sendGameResult();
        auto report = sent<ZQCMD_CSC_GENERAL_GAME_ENDCS>().second;
        return { report.general_id, report.token, report.masked_score };
    }
};

TEST_F(MiniGameTest, ThreeGeneralsHaveOneInASceneWithoutBars)
{
    int bars = 0;
    auto countBar = [&]() -> SceneBar* { return ++bars, engine::make<SceneBar>(); };
    ZQScene::setBars(countBar, countBar);
    // The last general has no game, so starting changes nothing and the view is still the hunt
    // game's from the round before.
    for (auto [general, type, view] :
        { std::tuple { 95, kFlyGame, kFlyGameView }, { 121, kBubbleGame, kBubbleGameView },
            { 84, kHuntGame, kHuntGameView }, { kHim, kNoGame, kHuntGameView } }) {
        affection->setcurGeneralID(general);
        EXPECT_FALSE(affection->isCurGameAvailable()) << "not before they've met";
        scores({ { int16_t(general), 0 } });
        EXPECT_EQ(affection->isCurGameAvailable(), type != kNoGame);
        affection->doStartGame();
        step();
        EXPECT_EQ(affection->getCurGameType(), type);
        EXPECT_EQ(game->CurViewID(), view);
        EXPECT_TRUE(game->TopView()->isRunning());
    }
    EXPECT_EQ(game->CurSceneID(), kMiniGameScene);
    EXPECT_EQ(bars, 0);
    // The factories refer to the local `bars`, so they must be taken out before the test returns.
    ZQScene::setBars(nullptr, nullptr);
}

TEST_F(MiniGameTest, OneIsGrantedPlayedAndReported)
{
    scores({ { kHer, 0 } });
    EXPECT_FALSE(affection->checkStartGame());
    sync({ Part::Games }, [](Sync& sync) { sync.games = { { kHer, 2 } }; });
    ASSERT_TRUE(affection->checkStartGame());
    EXPECT_EQ(sent<ZQCMD_CSC_GENERAL_GAME_BEGINCS>().second.general_id, kHer);
    meet();
    grant(1);
    affection->doStartGame();

    affection->onShareGameResult(7);
    EXPECT_EQ(game->CurViewID(), kSharePhotoView);
    EXPECT_TRUE(game->TopView()->getChildByTag(kBlurLayerTag)->isVisible());
    EXPECT_EQ(ShopManager::Instance()->getShareSceneType(), kShareMiniGame);
    EXPECT_EQ(affection->getCurGameScore(), 7);
    affection->onGameOver(0xff);
    EXPECT_EQ(game->CurViewID(), kAffectionPlaceView);
    EXPECT_EQ(game->CurSceneID(), kGameScene);

    meet();
    answer<ZQCMD_CSC_GENERAL_GAME_ENDSC>(0);
    // The score is masked by exclusive or with the token: 0x80000f0f ^ 0xff is 0x80000ff0. It is
    // the 0xff of the game's end that counts, not the 7 shared earlier.
    EXPECT_EQ(reported(), std::tuple(kHer, 0x8000'0f0f, 0x8000'0ff0)) << "a refusal changes nothing";
    push<ZQCMD_CSC_GENERAL_GAME_ENDSC>([](auto& reply) {
        reply.result = 1;
        reply.general_id = kHer;
        reply.plays_left = 1;
    });
    EXPECT_EQ(record(kHer).gameCnt(), 1);
    EXPECT_EQ(Witness::notes(), (Notes { "game 1", "buttons" }));
    EXPECT_EQ(reported(), std::tuple(-1, 0u, 0u));
}

TEST_F(MiniGameTest, ALogoutEndsIt)
{
    scores({ { kHer, 0 } });
    grant(1);
    affection->setState(EMOTION_STATE::Game);
    affection->doStartGame();
    affection->ReleaseData();
    EXPECT_EQ(affection->getState(), EMOTION_STATE::Idle);
    EXPECT_EQ(affection->getCurGameType(), kNoGame);
    EXPECT_EQ(reported(), std::tuple(-1, 0u, 0u));
}

TEST_F(MiniGameTest, ARefusedMiniGameLeadsBackToTheMap)
{
    scores({ { kHer, 0 } });
    grant(1);
    affection->doStartGame();
    grant(0);
    affection->onGameOver(1);
    EXPECT_EQ(game->CurViewID(), kWorldMapView);
    EXPECT_EQ(game->CurSceneID(), kGameScene);
}

}

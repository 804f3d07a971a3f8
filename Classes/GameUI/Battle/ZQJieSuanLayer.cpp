/*
 * Shows how a battle ended and then leads on to its result. init picks one of three scenes and,
 * unless sharing is offered, starts a timer that ends in Exitable and so in Exit. Exit hides the
 * scene and goes straight back, to the ranking or to the result. When the ranking closes,
 * onForGround finds the scene hidden and calls Exit again. m_exitAllowed decides whether a touch
 * may call Exit, and m_sharing tells a return from the sharing popup from one from the ranking.
 */
#include "GameUI/Battle/ZQJieSuanLayer.h"

#include "Base/AudioManager.h"
#include "Base/FileManager.h"
#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "Battle/BattleMovie.h"
#include "engine/action/actions.h"
#include "engine/action/scheduler.h"
#include "Extensions/ZQNumberBMFont.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/Battle/ResultParts.h"
#include "GameUI/common/Placeholders.h"
#include "ModelManager/campaign/RankManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/trade/ShopManager.h"

using namespace engine;
using CProto::eBattleType;

static bool canShareStory()
{
    constexpr unsigned kFirstStory = 101;
    auto story = ShopManager::Instance()->getStoryId();
    // Story 101 is never offered, nor is a story without a scene file of its own.
    return Character::Instance()->getShare() && story != kFirstStory
        && FileManager::Instance()->checkFileExist(format("publish/Common/UI/story_%d.ccbi", story));
}

bool ZQJieSuanLayer::init()
{
    constexpr float kShownSeconds = 2;
    // A time scale other than 1 would change the two seconds below and the pace of the stars.
    Scheduler::get().setTimeScale(1);
    m_grade = ResultManager::Instance()->getResultFlag();
    const bool told = BattleMovie::Instance()->GetBattleType() == eBattleType::story;
    // A grade of 0 counts as a defeat, and since gradeWord has no word for it, both labels are
    // then empty.
    if (!(told ? showStoryEnd() : m_grade < 1 ? showDefeat() : showVictory()))
        return false;
    if (!m_offersShare)
        runAction(
            Sequence::create(Delay::create(kShownSeconds), Call::create(Callback(this, &ZQJieSuanLayer::Exitable))));
    return true;
}

bool ZQJieSuanLayer::showStoryEnd()
{
    if (!loadScene("publish/story/jq_end.ccbi"))
        return false;
    // The end of a story may be tapped away at once; the other two scenes wait for Exitable.
    m_exitAllowed = true;
    m_offersShare = canShareStory();
    for (auto* part : { "button", "label", "skipbutton", "skiplabel" })
        scene()->setChildVisible(part, m_offersShare);
    bind({ { "button", &ZQJieSuanLayer::onShare }, { "skipbutton", &ZQJieSuanLayer::Exitable } });
    return true;
}

bool ZQJieSuanLayer::showDefeat()
{
    if (!loadScene("publish/Game/UI/pingfen_lost_lay.ccbi"))
        return false;
    scene()->runAnimationByName("shibai");
    showGradeWord();
    return true;
}

bool ZQJieSuanLayer::showVictory()
{
    if (!loadScene("publish/Game/UI/layer_pingfen_win.ccbi"))
        return false;
    scene()->runAnimationByName("baguanzhuan");
    showGradeWord();
    const int score = ResultManager::Instance()->getTotalScore();
    node<ZQNumberBMFont>("number").setValue(score, 1);
    scene()->setChildVisible("score", score != 0);
    showStar(1);
    return true;
}

// The word for the grade is split in two halves, which move in from both sides.
void ZQJieSuanLayer::showGradeWord()
{
    const auto word = gradeWord(m_grade);
    // The first half gets the odd character: 3 characters are split into 2 and 1. GetSubString
    // counts characters but substr counts bytes, so the second half starts at the first one's size
    // in bytes, and a character of several bytes stays whole.
    const auto first = ZQStringTool::GetSubString(word, 0, (ZQStringTool::GetStrLen(word) + 1) / 2);
    scene()->setLableBMFont("label_01", first);
    scene()->setLableBMFont("label_02", word.substr(first.size()));
}

// Shows the star with this number and, once it has landed, the stars after it.
void ZQJieSuanLayer::showStar(int number)
{
    // Grade 2 shows stars 1 and 2; a grade above 3 stops at the third.
    if (number > std::min(m_grade, 3))
        return;
    auto& star = fileInPlaceholder(*scene(), format("star_%02d", number), "publish/Game/UI/layer_pingfen_star.ccbi");
    star.setAnimationCompletedCallback([this, number](ZQCCBNode*, const std::string&) { showStar(number + 1); });
    star.runAnimationByName("run");
}

void ZQJieSuanLayer::onEnter()
{
    Screen::onEnter();
    CGame::Instance()->setCloseEnable(false);
    AudioManager::Instance()->PlayEffect(m_grade > 0 ? "jiesuanshengli" : "jiesuanshibai");
}

void ZQJieSuanLayer::onExit()
{
    Screen::onExit();
    CGame::Instance()->setCloseEnable(true);
}

// Called when a popup above this screen has closed: either the popup for sharing, or the ranking.
void ZQJieSuanLayer::onForGround()
{
    // Clearing the flag while reading it makes just one return count as the end of sharing.
    if (std::exchange(m_sharing, false))
        LoginManager::Instance()->delayInvokeJiesuanActionAgain();
    else if (!scene()->isVisible())
        runAction(Sequence::create(Delay::create(0.1f), Call::create([this] {
            // Within the 0.1 seconds another view may have opened on top, and Exit must not change
            // screens beneath it.
            if (CGame::Instance()->TopView() == this)
                Exit();
        })));
}

Point ZQJieSuanLayer::getTickerPosition() const
{
    return Screen::getTickerPosition() - Point { 0, 80 };
}

void ZQJieSuanLayer::ccTouchEnded(Touch*)
{
    if (m_exitAllowed && CGame::Instance()->TopView() == this)
        Exit();
}

void ZQJieSuanLayer::onShare()
{
    if (LoginManager::Instance()->checkGuestMode())
        return;
    stopAllActions();
    ShopManager::Instance()->setShareSceneType(kShareStory);
    // The flag stays false if the popup didn't open, so no later return is mistaken for one from
    // sharing.
    m_sharing = CGame::Instance()->ShowPopup(kSharePhotoView, true);
}

void ZQJieSuanLayer::Exitable()
{
    m_exitAllowed = true;
    Exit();
}

void ZQJieSuanLayer::Exit()
{
    stopAllActions();
    scene()->setVisible(false);
    auto* movie = BattleMovie::Instance();
    const auto type = movie->GetBattleType();
    const bool retold = type == eBattleType::story && ResultManager::Instance()->isCurStageFinished();
    // These battles skip both the ranking and the result.
    if (retold || type == eBattleType::treasureBowl || type == eBattleType::worldBoss) {
        close();
        return movie->returnBackward(type);
    }
    m_exitAllowed = false;
    if (celebrateRank())
        return;
    if (CGame::Instance()->CurSceneID() == kBattleScene)
        showResult();
    else
        close();
}

bool ZQJieSuanLayer::celebrateRank()
{
    // After a defeat, or a fight outside the campaign, the player's rank can only have risen by an earlier fight.
    const auto type = BattleMovie::Instance()->GetBattleType();
    if (m_grade < 1 || (type != eBattleType::stage && type != eBattleType::story))
        return false;
    auto* ranks = RankManager::Instance();
    const int risen = ranks->getPveFriendRankIncr(true);
    // ShowPopup comes last, so the ranking opens only for a real rise in a list of at least two.
    // If it can't open, nothing is reset and Exit goes on to the result.
    if (risen <= 0 || ranks->ranklist_pve_friend().size() <= 1 || !CGame::Instance()->ShowPopup(kStageRankingView))
        return false;
    ZQTipManager::Instance()->ShowAwardEffect(StringManager::Format(kTextRisenByBattle, risen), "");
    // Exit calls this method again after the ranking has closed, so the rise has to be used up
    // here or the ranking would keep coming back.
    ranks->resetPveFriendRankParam();
    return true;
}

void ZQJieSuanLayer::actionAgain()
{
    auto* result = ResultManager::Instance();
    if (result->getFightStageFinished())
        BattleMovie::Instance()->returnBackward(result->getBattleType());
    else
        showResult();
}

void ZQJieSuanLayer::showResult()
{
    auto* game = CGame::Instance();
    if (ResultManager::Instance()->getResultFlag() > 0)
        return game->ClosePopupsAndChangeView(kBattleScene, kBattleResultView);
    // After close() only the local pointer is used, and no member of this screen.
    close();
    game->ShowPopup(kDefeatView);
}

#include "GameUI/emotion/EmotionEntryScene.h"

#include "Base/TextIds.h"
#include "engine/action/actions.h"
#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/emotion/Courting.h"
#include "GameUI/emotion/EmotionScene.h"
#include "ModelManager/affection/AffectionRequests.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/Lookup.h"
#include "story/StoryScene.h"

using namespace engine;
using namespace Courting;

// What happens in each state. The timeline `timeline` hides the buttons. `afterTimeline` is called when the timeline
// has ended, `afterLine` when the general has finished speaking.
struct EmotionEntryScene::Step {
    using Then = void (EmotionEntryScene::*)();
    EMOTION_STATE state;
    const char* timeline = nullptr;
    Then afterTimeline = nullptr, afterLine = nullptr;

    static const Step& now()
    {
        using enum EMOTION_STATE;
        static constexpr Step kSteps[] = {
            { Idle },
            { Chat, "headout", &EmotionEntryScene::tellChatStory },
            { DateList, "buttonout", nullptr, &EmotionEntryScene::showEngageLocations },
            { Gifts, "buttonout", &EmotionEntryScene::openGifts },
            { Award },
            { Game, nullptr, nullptr, &EmotionEntryScene::startGame },
            { Leaving, "out", &EmotionEntryScene::leave },
        };
        return *firstWith(kSteps, &Step::state, manager().getState());
    }
};

EmotionEntryScene* EmotionEntryScene::current()
{
    return as<EmotionEntryScene>(manager().getEntryScene());
}

bool EmotionEntryScene::init()
{
    if (!loadScene("publish/story/scene/emotion_main.ccbi"))
        return false;
    SetViewID(kMeetingView);
    // Takes all touches, so that nothing can be tapped on the screen behind this one.
    setTouchEnabled(true);
    node<ZQTalkLabelTTF>("msg").setTalkLabelListener(this);

    using Self = EmotionEntryScene;
    for (auto [button, pressed] :
        { std::pair { "gift", &Self::onClickGift }, { "chat", &Self::onClickChat }, { "date", &Self::onClickEngage },
            { "game", &Self::onClickGame }, { "award", &Self::onClickAward }, { "exit", &Self::onClickExit } }) {
        auto unlessBusy = [this, pressed = pressed] {
            if (!m_busy)
                (this->*pressed)();
        };
        // Starting a game uses up one of the day's games, so it takes a complete tap. The other buttons react as soon
        // as they're touched.
        bind(button, unlessBusy, pressed == &Self::onClickGame ? kTouchUpInside : kTouchDown);
    }
    initData();
    return true;
}

void EmotionEntryScene::onEnter()
{
    Screen::onEnter();
    m_busy = false;
    const bool hasPlayed = manager().getState() == EMOTION_STATE::Game && manager().hasGameResult();
    manager().setState(EMOTION_STATE::Idle);
    if (hasPlayed) {
        manager().sendGameResult();
        return courted() ? say(courted()->desAfterGame()) : showDefaultTalkMsg();
    }

    DataPacketFactory::SendGeneralAdmireReview(manager().getcurGeneralID());
    if (!courted() || !courted()->jealous())
        return greet();
    log("jealous storyid = %d", courted()->dateJealousyStoryID());
    // onStoryCompleted shows this screen again when the story ends. If the story can't be loaded, onStoryCompleted is
    // called before ShowPopup returns. So the screen must be hidden before the call of ShowPopup.
    setVisible(false);
    StoryScene::setGotoSceneID(courted()->dateJealousyStoryID());
    StoryScene::setStoryListener(this, kJealousy);
    CGame::Instance()->ShowPopup(kStoryView);
}

void EmotionEntryScene::onStoryCompleted(STORY_COMPLETE_TYPE, bool)
{
    CGame::Instance()->ClosePopup(kStoryView);
    setVisible(true);
    greet();
}

void EmotionEntryScene::greet()
{
    comeIn("in");
    showDefaultTalkMsg();
}

void EmotionEntryScene::onPopupClosed()
{
    comeIn("buttonin");
    showDefaultTalkMsg();
}

void EmotionEntryScene::play(const char* timeline, void (EmotionEntryScene::*then)())
{
    stopAllActions(); // also cancels what should have followed the previous timeline
    m_busy = true;
    scene()->runAnimationByName(timeline);
    runAction(Sequence::create(Delay::create(0.3f), Call::create(Callback(this, then))));
}

// Plays a timeline that brings in the buttons. Sets the state to idle, so that nothing else happens when the general
// has finished speaking. In some other states, a screen opens at that moment, such as the list of places for a date.
void EmotionEntryScene::comeIn(const char* timeline)
{
    manager().setState(EMOTION_STATE::Idle);
    play(timeline, &EmotionEntryScene::onAniInCallBack);
}

void EmotionEntryScene::onAniInCallBack()
{
    m_busy = false;
    node<ZQTalkLabelTTF>("msg").startUpdateString();
    if (!courted())
        return;
    auto start = [guides = GuideManager::Instance()](int guide) {
        if (!guides->isNeedShowGuide(guide, false))
            return false;
        guides->getGuideData(guide);
        guides->showGuide(guide, 1);
        return true;
    };
    if (courted()->admireLevel() >= manager().getDateLevelLimit() && start(kDatingGuide))
        return;
    if (!courted()->jealous() || !start(kJealousyGuide))
        tellGuide();
}

void EmotionEntryScene::begin(EMOTION_STATE state)
{
    manager().setState(state);
    if (auto* timeline = Step::now().timeline)
        play(timeline, &EmotionEntryScene::onAniOutCallBack);
}

void EmotionEntryScene::onAniOutCallBack()
{
    // This comes before the call of `then`, which may start another timeline or remove this screen.
    m_busy = false;
    if (auto then = Step::now().afterTimeline)
        (this->*then)();
}

void EmotionEntryScene::onMsgOver()
{
    if (auto then = Step::now().afterLine)
        (this->*then)();
}

void EmotionEntryScene::tellChatStory()
{
    StoryScene::setShowBlackBg(false);
    StoryScene::setStoryListener(&manager(), kAffectionChat);
    CGame::Instance()->ShowPopup(kStoryView);
}

void EmotionEntryScene::showEngageLocations()
{
    auto open = [] {
        if (!openView(kDatePlacesView))
            CGame::Instance()->ShowPopup(kDatePlacesView);
    };
    runAction(Sequence::create(Delay::create(0.5f), Call::create(Callback<void()>(open))));
}

void EmotionEntryScene::openGifts()
{
    CGame::Instance()->ShowPopup(kGiftView);
}

void EmotionEntryScene::startGame()
{
    manager().doStartGame();
}

void EmotionEntryScene::leave()
{
    if (!withView<EmotionScene>(kAffectionPlaceView, [](auto& place) { place.onListIn(); }))
        CGame::Instance()->ChangeView(kGameScene, kWorldMapView);
}

void EmotionEntryScene::onClickGift()
{
    if (isFirstVisitGuided())
        GuideManager::Instance()->setGuideVisible(false);
    begin(EMOTION_STATE::Gifts);
    say(kTextGiftForMe);
}

void EmotionEntryScene::onClickAward()
{
    if (isFirstVisitGuided())
        tellGuide();
    DataPacketFactory::SendGeneralLvUpGift(manager().getcurGeneralID());
    begin(EMOTION_STATE::Award);
    say(kTextCuriousAboutChest);
}

void EmotionEntryScene::onClickExit()
{
    begin(EMOTION_STATE::Leaving);
    if (auto* guides = GuideManager::Instance(); isFirstVisitGuided() || guides->showId() == kDatingGuide)
        guides->onViewChange(0, kAffectionPlaceView);
}

void EmotionEntryScene::onClickGame()
{
    if (!manager().isCurGameAvailable())
        tip(kTextNoGameYet);
    else if (!manager().checkStartGame())
        showDateFaildMsg();
}

void EmotionEntryScene::onGameCheck(bool granted)
{
    if (!granted || !courted())
        return showDateFaildMsg();
    m_busy = true;
    scene()->setChildVisible("exit", false);
    begin(EMOTION_STATE::Game);
    if (auto line = courted()->desBeforeGame(); line.empty())
        startGame();
    else
        say(line);
}

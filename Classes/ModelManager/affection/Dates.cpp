// The player's chats and dates with generals.

#include "Base/AudioManager.h"
#include "Base/TextIds.h"
#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/date.pb.h"
#include "Model/scenario.pb.h"
#include "ModelManager/affection/AffectionRequests.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/affection/WorldMapManager.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/Character.h"
#include "network/protocol/AffectionMessages.h"
#include "story/StoryScene.h"

namespace {

// onDateResult treats a negative result flag as a failure, so this value leads back to the world
// map instead of the result screen.
constexpr int kDateFailed = -1; // a value for setResultFlag

}

int EmotionManager::getChatIDByGenID(int general)
{
    // try_emplace adds an entry only if the general has none, and isNew tells whether it did. A
    // story that's already stored is therefore returned without a new draw, until
    // clearChatIDByGenID erases it.
    auto [story, isNew] = m_chatStories.try_emplace(general, 0);
    if (auto* record = getEmotionAdmireInfoByID(general); record && isNew)
        story->second = record->getRandomChatStoryID();
    return story->second;
}

void EmotionManager::parseZQCMD_CSC_CHAT_STORY_CHECK(const CProto::ZQCMD_CSC_CHAT_STORY_CHECKSC& reply)
{
    // The player may have left the meeting before the reply arrives, so there may be no screen to
    // tell.
    if (m_meeting)
        m_meeting->onChatCheck(reply.result == 1);
}

void EmotionManager::endChat()
{
    if (m_state == EMOTION_STATE::Chat) {
        // Erasing the finished story makes the next getChatIDByGenID draw another one.
        clearChatIDByGenID(m_general);
        CGame::Instance()->ClosePopup(kStoryView);
        if (m_meeting) {
            m_meeting->playHeadInAnimation();
            m_meeting->showDefaultTalkMsg();
        }
    }
    m_state = EMOTION_STATE::Idle;
}

void EmotionManager::parseZQCMD_ASK_DATE(const CProto::ZQCMD_CSC_ASK_DATESC& reply)
{
    bool agreed = reply.result == 1;
    AudioManager::Instance()->PlayEffect(agreed ? "yaoyuesuc" : "yaoyuefail");
    // Stored before the meeting is told, so that getCurDateLocationName already gives the new
    // place inside onEngageResult. After a refusal, -1 stands for no place.
    m_datePlace = agreed ? reply.scenario : -1;
    if (m_meeting)
        m_meeting->onEngageResult(agreed);
}

std::optional<std::string> EmotionManager::getCurDateLocationName() const
{
    auto* place = WorldMapManager::Instance()->getScenarioInfoById(m_datePlace);
    return place ? std::optional(place->name()) : std::nullopt;
}

void EmotionManager::sendReqEnterDate(int place, int story)
{
    DataPacketFactory::SendReqEnterDate(place, story);
}

void EmotionManager::parseZQCMD_CSC_DATE_ENTER(const CProto::ZQCMD_CSC_DATE_ENTERSC& reply)
{
    // The tip appears only if too little energy can explain the refusal. After any other refusal,
    // the player just gets the list back.
    if (reply.result != 1 && Character::Instance()->getEnergy() < getDateMotionCost())
        tell(kTextTooTiredForDate);
    withView<PlaceView>(
        kAffectionPlaceView, [&](auto& view) { reply.result == 1 ? view.delayShowDateStory() : view.showList(); });
}

bool EmotionManager::onEnterDate(int stage, int general, int place)
{
    if (general < 0)
        return false;
    engine::log("A date with general %d at place %d, stage %d", general, place, stage);
    m_directVisit = false;
    // The selection comes from the arranged date that the manager has stored. The arguments serve
    // only for the check above and the log.
    m_general = m_dateGeneral;
    m_place = m_datePlace;
    auto* date = getDateStageInfoByID(stage);
    if (!date || date->storyid() <= 0)
        return false;

    // An earlier chat may have left this flag set, if the server refused one of the player's choices.
    ResultManager::Instance()->setRcvDateResult(false);
    StoryScene::setGotoSceneID(date->storyid());
    StoryScene::setStoryListener(this, kDate);
    // Set before ShowPopup, which calls onStoryCompleted at once if the story can't be loaded.
    m_dateState = DATE_STATE::Story;
    CGame::Instance()->ShowPopup(kStoryView);
    return true;
}

void EmotionManager::parseZQCMD_CHAT_STORY(const CProto::ZQCMD_CSC_CHAT_STORYSC& reply)
{
    withView<StoryScene>(kStoryView, [](auto& story) { story.setCurStepOver(); });
    engine::log("received CHAT_STORY: result = %d", reply.result);

    auto* result = ResultManager::Instance();
    // A refused choice counts as a received result. The negative flag then makes onDateResult end
    // the date as failed.
    if (reply.result != 1) {
        result->setResultFlag(kDateFailed);
        result->setRcvDateResult(true);
    }
    bool awaited = m_dateState == DATE_STATE::AwaitingResult;
    // Chats use this reply, too. The date state keeps a chat's reward from being taken for a
    // date's result, and only the first reward is used.
    if ((m_dateState == DATE_STATE::Story || awaited) && !reply.reward.empty())
        result->setDateResultDate(reply.reward[0]);
    if (awaited)
        onDateResult();
}

void EmotionManager::onStoryCompleted(STORY_COMPLETE_TYPE type, bool skipped)
{
    // A chat also closes the view in endChat. A date that was played to its end leaves it to
    // onDateResult to decide what comes next.
    if (skipped || type == kJealousy)
        CGame::Instance()->ClosePopup(kStoryView);

    if (type == kAffectionChat) {
        endChat();
    } else if (type == kDate) {
        m_dateState = DATE_STATE::AwaitingResult;
        onDateResult();
    } else if (type == kJealousy && m_meeting) {
        m_meeting->playButtonInAnimation();
        m_meeting->showDefaultTalkMsg();
    }
}

// Called when a date's story has ended. If the server's result hasn't arrived by then, the date has failed.
void EmotionManager::onDateResult()
{
    auto* result = ResultManager::Instance();
    // A missing result gets the same flag as a refusal, so the single test below covers both.
    if (!result->getRcvDateResult())
        result->setResultFlag(kDateFailed);
    if (result->getResultFlag() < 0) {
        onDateCompleted();
        CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kWorldMapView);
    } else {
        // The date stays in this state until onDateCompleted is called, after the player has seen
        // the result.
        m_dateState = DATE_STATE::Result;
        CGame::Instance()->ShowPopup(kBattleResultView);
    }
}

void EmotionManager::onDateCompleted()
{
    m_state = EMOTION_STATE::Idle;
    m_dateState = DATE_STATE::None;
    // Without this reset, the next date could take this date's result for its own.
    ResultManager::Instance()->setRcvDateResult(false);
}

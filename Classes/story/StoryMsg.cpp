/*
 * Presents one passage of speech at a time and holds the story until the player taps. setParam
 * loads the text into a hidden label, startUpdateString reveals it, and after a short delay
 * setStateWait arms the tap. The label reports taps to onMsgClicked, which passes one tap per text
 * on to the handler. The box is reused, so setParam must reset whatever the previous text left
 * behind.
 */
#include "story/StoryMsg.h"

#include "Base/AudioManager.h"
#include "Base/GameSize.h"
#include "Base/ZQStringTool.h"
#include "engine/action/actions.h"
#include "engine/audio/audio.h"
#include "Extensions/ZQCCBNode.h"
#include "ModelManager/affection/EmotionManager.h"
#include "story/StoryScene.h"

using namespace engine;

namespace {

constexpr Size kTextArea { 512, 240 };
constexpr float kLettersALine = 17; // the width of a line, as a multiple of the font size
constexpr float kGlance = 0.3f; // seconds in which a tap is ignored, since it was probably meant for the previous text

std::string replaceWild(const std::string& text)
{
    auto gift = EmotionManager::Instance()->getCurGenTodayGiftName();
    // Without a gift for today, the placeholder stays in the text as it is.
    return gift ? ZQStringTool::Replace(text, "%todayitem%", *gift) : text;
}

}

bool StoryMsg::init()
{
    addChild(storySprite("msgbg.png"), 0);

    m_label = ZQTalkLabelTTF::create();
    m_label->setName("speech");
    m_label->setPosition(0, 57);
    m_label->setColor(kStoryInk);
    m_label->setShowAll(true);
    m_label->setTalkLabelListener(this);
    addChild(m_label, 10);

    if ((m_tip = ZQCCBNode::create(kStoryArrow))) {
        m_tip->with<Node>("anrow", [](Node& arrow) { arrow.setRotation(0); });
        m_tip->setPosition(kTextArea.width / 2, -50);
        addChild(m_tip, 15);
    }
    return true;
}

void StoryMsg::setParam(const STORY_MSG_PARAM& msg)
{
    m_stay = msg.stay != 0;
    m_voice = msg.sound;
    m_voiceId = 0;
    m_msgOver = m_waiting = false;
    setAniParam(msg.ani, storyPlace(msg.x, msg.y));

    m_label->setFontSize(float(msg.fontSize));
    m_label->setDimensions({ kLettersALine * float(msg.fontSize), kTextArea.height });
    m_label->setFontName(msg.fontName);
    m_label->setRich(msg.rich != 0);
    m_label->setTalkMsg(msg.wildcard ? replaceWild(msg.text) : msg.text, kInk);
    m_label->setVisible(false);
    setTouchPreferSize(kTouchBox);

    // The tap on the previous text has hidden the arrow.
    showTip(true);
    if (m_tip)
        m_tip->runAnimationByName("Default Timeline");
}

void StoryMsg::setTouchPreferSize(STORY_TOUCH_TYPE type)
{
    m_label->setTouchAnchor({ 0.5f, type == kTouchBox ? 1 : 0.5f });
    m_label->setTouchPreferSize(type == kTouchBox ? kTextArea : kGameSize);
}

void StoryMsg::playSound()
{
    m_voiceId = AudioManager::Instance()->PlayEffect(m_voice);
}

void StoryMsg::showTip(bool show)
{
    if (m_tip)
        m_tip->setVisible(show);
}

void StoryMsg::startUpdateString()
{
    m_label->setVisible(true);
    // The text appears in one go, so it counts as over at once.
    onMsgOver();
}

void StoryMsg::onMsgOver()
{
    m_msgOver = true;
    runAction(Sequence::create(Delay::create(kGlance), Call::create(Callback(this, &StoryMsg::setStateWait))));
}

void StoryMsg::setStateWait()
{
    m_waiting = true;
    if (m_tip)
        m_tip->runAnimationByName("tita");
}

void StoryMsg::onMsgClicked()
{
    if (auto* scene = StoryScene::Instance())
        scene->showSkipButton();
    // Clearing the flag here makes a second tap on the same text do nothing. A tap that comes too
    // early stops here too, but has already brought up the skip button.
    if (!std::exchange(m_waiting, false))
        return;
    showTip(false);
    if (m_overHandler)
        m_overHandler->onMsgOver();
}

void StoryMsg::onAniOutFinished()
{
    StoryAniEntity::onAniOutFinished();
    // The voice is cut off only now, after the box has left, and its id is cleared so that it
    // isn't stopped twice.
    if (m_voiceId > 0)
        Effects::stop(std::exchange(m_voiceId, 0));
}

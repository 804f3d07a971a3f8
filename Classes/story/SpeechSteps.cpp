// Steps with a single way to go on: a line that is read, and a button that is pressed.

#include "engine/action/actions.h"
#include "engine/base/log.h"
#include "Extensions/AniLabelButton.h"
#include "story/DialogueStep.h"

using namespace engine;

namespace {

// Lasts until the player taps, or for its duration.
class StoryTalkStep : public DialogueStep {
    static constexpr int kHeadZ = 50, kBoxZ = 60;
    static constexpr float kTipTime = 0.5f; // seconds for which the text stays while the mood beside the speaker leaves

    void onParam(const StoryStepParam::Body& body) override
    {
        auto& talk = std::get<STORY_TALK_PARAM>(body);
        if (useHead(talk.head, kHeadZ))
            head().startAniIn();
        say(talk.msg, kBoxZ);
        head().setZOrder(kHeadZ); // head and box may have stayed from a question, with other depths
        box().setZOrder(kBoxZ);
        box().playSound();
        box().setTouchPreferSize(StoryMsg::kTouchScreen);
    }

    bool isOver() override { return box().isMsgOver() && isTimeUp(); }

    void onMsgOver() override
    {
        if (getState() == STEP_STATE_RUNNING)
            m_controller->onStepOver(getID());
    }

    void onExit() override
    {
        setStateExited();
        head().startAniOut();
        if (!head().hasTip())
            return startMsgOutAni();
        box().runAction(Sequence::create(
            Delay::create(kTipTime), Call::create(Callback<void()>::weak(this, &StoryTalkStep::startMsgOutAni))));
    }

    void startMsgOutAni()
    {
        box().clearString();
        box().startAniOut();
        box().setTouchPreferSize(StoryMsg::kTouchBox);
    }

    void onAniOutFinished(StoryAniEntity*) override
    {
        if (getState() == STEP_STATE_EXITED) // the slower of head and box may report during the next line
            setStateOver();
    }

    void onClean() override
    {
        box().setTouchPreferSize(StoryMsg::kTouchBox);
        head().onClean();
        detachUnlessTheyStay();
    }
};

// With a text, its action waits until the box has left.
class StoryButtonStep : public DialogueStep {
    void onParam(const StoryStepParam::Body& body) override
    {
        auto& record = std::get<STORY_BUTTON_PARAM>(body);
        m_action = record.action;
        m_over = false;
        dropBox();
        attach(*m_button, 0);
        m_button->setPosition(storyPlace(record.x, record.y));
        if (record.buttonName.empty() || !m_button->initWithFile(findScene(record.buttonName, { kProps, kCards }))
            || !m_button->getButton())
            return act(); // the player could never press it
        m_button->setCallBack(Handler::Press::weak(this, &StoryButtonStep::onClick));

        m_hasBox = !record.msg.text.empty();
        if (m_hasBox) {
            say(record.msg, 10);
            box().showTip(false);
        }
    }

    void onClick(Object*, int)
    {
        if (m_hasBox && !m_over && box().getTotMsgLen() > 0)
            box().startAniOut();
        else
            act();
    }

    void onAniOutFinished(StoryAniEntity*) override { act(); }

    void act()
    {
        if (!std::exchange(m_over, true))
            m_controller->excuteAction(m_action);
    }

    bool isOver() override { return m_over; }

    void onExit() override
    {
        if (m_hasBox)
            box().showTip(true);
        setStateOver();
    }

    void onClean() override
    {
        m_button->removeFromParent(false);
        dropBox();
    }

    void dropBox()
    {
        if (std::exchange(m_hasBox, false))
            box().removeFromParent(false);
    }

    Ref<AniLabelButton> m_button = AniLabelButton::create();
    STORY_ACTION_PARAM m_action;
    bool m_hasBox = false, m_over = false;
};

}

StoryStep* createStep(const STORY_TALK_PARAM&)
{
    return make<StoryTalkStep>();
}

StoryStep* createStep(const STORY_BUTTON_PARAM&)
{
    return make<StoryButtonStep>();
}

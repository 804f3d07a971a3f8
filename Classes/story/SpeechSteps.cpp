// Steps that don't offer a choice: a text to read, and a button to press.

#include "engine/action/actions.h"
#include "engine/base/log.h"
#include "Extensions/AniLabelButton.h"
#include "story/DialogueStep.h"

using namespace engine;

namespace {

// Shows a speaker and what they say. The step ends when the player taps, or after its duration.
class StoryTalkStep : public DialogueStep {
    static constexpr int kHeadZ = 50, kBoxZ = 60;
    // The picture of the speaker's mood disappears first, and the text this many seconds later.
    static constexpr float kTipTime = 0.5f;

    void onParam(const StoryStepParam::Body& body) override
    {
        auto& talk = std::get<STORY_TALK_PARAM>(body);
        if (useHead(talk.head, kHeadZ))
            head().startAniIn();
        say(talk.msg, kBoxZ);
        head().setZOrder(kHeadZ); // a question may have changed the order in which the head and the box are drawn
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
        // Called once for the head and once for the box. The second call may come when the next step is already
        // running, and must not end that step.
        if (getState() == STEP_STATE_EXITED)
            setStateOver();
    }

    void onClean() override
    {
        box().setTouchPreferSize(StoryMsg::kTouchBox);
        head().onClean();
        detachUnlessTheyStay();
    }
};

// Shows a button, and perhaps a text. When the player presses the button, the text leaves first, and then the button's
// action runs.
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
            return act(); // there's no button that the player could press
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

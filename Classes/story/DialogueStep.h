#pragma once

#include "story/StoryHead.h"
#include "story/StoryMsg.h"
#include "story/StoryStep.h"

// Base of the steps that show the speaker's head and the box with the text.
class DialogueStep : public StoryStep, private IMsgOverHandler {
protected:
    StoryHead& head() { return m_controller->getHead(); }
    StoryMsg& box() { return m_controller->getMsg(); }

    // `useHead` puts the speaker's head on the stage, and `say` puts the box with the text there. From then on, this
    // step receives the events of both.
    bool useHead(const STORY_HEAD_PARAM& speaker, int z) // returns false if there's no portrait
    {
        attach(head(), z);
        head().setAniHandler(this);
        return head().setParam(speaker);
    }
    void say(const STORY_MSG_PARAM& msg, int z)
    {
        attach(box(), z);
        box().setParam(msg);
        box().setAniHandler(this);
        box().setMsgOverHandler(this);
        box().startAniIn();
    }
    void detachUnlessTheyStay()
    {
        if (!box().isStay())
            box().removeFromParent(false);
        if (!head().isStay())
            head().removeFromParent(false);
    }

    void onAniInFinished(StoryAniEntity* entity) override
    {
        if (entity == &box())
            box().startUpdateString();
    }
    void onMsgOver() override { }
};

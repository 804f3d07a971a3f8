#pragma once

#include "Extensions/ZQTalkLabelTTF.h"
#include "story/StoryAniEntity.h"

class ZQCCBNode;

class IMsgOverHandler : public engine::Delegate {
public:
    virtual void onMsgOver() = 0; // called when the player has read the text and tapped
};

inline constexpr engine::Color kStoryInk { 97, 38, 17 };
// The arrow that asks the player to tap. The scene file has a member "anrow" and the timelines "tita" and "tita_h".
inline constexpr const char* kStoryArrow = "publish/story/msgtip.ccbi";

// The box with what the speaker says. The whole text appears at once. A moment later an arrow blinks, and from then on
// a tap continues the story.
class StoryMsg : public StoryAniEntity, private ITalkLabelListener {
public:
    enum STORY_TOUCH_TYPE { kTouchBox, kTouchScreen };

    static StoryMsg* create() { return engine::make<StoryMsg>(); }
    bool init() override;

    void setParam(const STORY_MSG_PARAM& msg);
    void setMsgOverHandler(IMsgOverHandler* handler) { m_overHandler = handler; }
    void setTouchPreferSize(STORY_TOUCH_TYPE type); // sets whether the player can tap anywhere, or only on the box
    void playSound(); // plays the speaker's voice, at most until the box has left the stage
    void startUpdateString(); // shows the text
    void clearString() { m_label->clearString(); } // without a text, taps go through the box
    void showTip(bool show); // shows or hides the arrow that asks the player to tap

    bool isMsgOver() const { return m_msgOver; } // whether the text has appeared
    bool isStay() const { return m_stay; }
    int getTotMsgLen() const { return m_label->getTotMsgLen(); }

private:
    void onMsgOver() override;
    void onMsgClicked() override;
    void setStateWait();
    void onAniOutFinished() override;

    engine::WeakRef<IMsgOverHandler> m_overHandler;
    ZQTalkLabelTTF* m_label = nullptr;
    ZQCCBNode* m_tip = nullptr;
    std::string m_voice;
    int m_voiceId = 0;
    bool m_msgOver = false, m_stay = false;
    bool m_waiting = false; // whether the box waits for the player's tap
};

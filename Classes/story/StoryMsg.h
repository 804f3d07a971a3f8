#pragma once

#include "Extensions/ZQTalkLabelTTF.h"
#include "story/StoryAniEntity.h"

class ZQCCBNode;

class IMsgOverHandler : public engine::Delegate {
public:
    virtual void onMsgOver() = 0; // the player has read the text, and tapped
};

inline constexpr engine::Color kStoryInk { 97, 38, 17 };
// This scene file has the member "anrow", and the timelines "tita" and "tita_h".
inline constexpr const char* kStoryArrow = "publish/story/msgtip.ccbi";

// The box with the speaker's text. The text appears at once; a moment later an arrow blinks, and a tap counts.
class StoryMsg : public StoryAniEntity, private ITalkLabelListener {
public:
    enum STORY_TOUCH_TYPE { kTouchBox, kTouchScreen };

    static StoryMsg* create() { return engine::make<StoryMsg>(); }
    bool init() override;

    void setParam(const STORY_MSG_PARAM& msg);
    void setMsgOverHandler(IMsgOverHandler* handler) { m_overHandler = handler; }
    void setTouchPreferSize(STORY_TOUCH_TYPE type); // the area that takes the tap
    void playSound(); // the voice; it ends when the box has left
    void startUpdateString(); // shows the text
    void clearString() { m_label->clearString(); } // taps then go through the box
    void showTip(bool show); // the arrow

    bool isMsgOver() const { return m_msgOver; } // whether the text has been shown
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
    bool m_waiting = false; // for the tap
};

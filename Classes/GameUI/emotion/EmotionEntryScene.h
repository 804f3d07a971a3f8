#pragma once

#include "Extensions/ZQTalkLabelTTF.h"
#include "Framework/Screen.h"
#include "ModelManager/affection/AffectionViews.h"
#include "ModelManager/StoryListener.h"

enum class EMOTION_STATE;

// A meeting with a general, who stands in front of the dimmed place and speaks. The player can give gifts, chat, ask
// for a date, play the general's game, and collect rewards for new affection levels. The EmotionManager opens it.
class EmotionEntryScene : public Screen, public MeetingView, public ITalkLabelListener, public IStoryListener {
public:
    static EmotionEntryScene* create() { return engine::make<EmotionEntryScene>(); }
    static EmotionEntryScene* current(); // the open meeting, or null
    bool init() override;
    void onEnter() override;

    void onPopupClosed(); // called when the screen for gifts or the list of places for a date has closed

    // The gift screen uses these dialogs, too.
    void warnAdmireLvOver(int breakGift, const UiAction<>& goOn = {}); // `goOn` runs if the player ignores the warning
    void tipBuyGift(int gift);
    void giveOrOffer(int gift); // gives the gift if the player owns one, otherwise offers to buy it

    void updateAdmire() override;
    void updateBtnState() override;
    void playAdmireLvUpAni() override;
    void showMsg(const std::string& text, bool rich) override;
    void showDefaultTalkMsg() override;
    void showFaceBubble(FACE_BUBBLE_TYPE bubble) override;
    void playHeadInAnimation() override { comeIn("headin"); }
    void playButtonInAnimation() override { comeIn("buttonin"); }
    void onChatCheck(bool granted) override;
    void onEngageResult(bool granted) override;
    void onGameCheck(bool granted) override;

    void onMsgOver() override;
    void onMsgClicked() override { }
    void onStoryCompleted(STORY_COMPLETE_TYPE type, bool failed) override;

private:
    struct Step;

    // The steps of a meeting. These functions are implemented in EmotionEntryScene.cpp.
    void begin(EMOTION_STATE state);
    void comeIn(const char* timeline);
    void play(const char* timeline, void (EmotionEntryScene::*then)());
    void onAniInCallBack();
    void onAniOutCallBack();
    void greet();
    void tellChatStory();
    void showEngageLocations();
    void openGifts();
    void startGame();
    void leave();
    void onClickGift();
    void onClickAward();
    void onClickExit();
    void onClickGame();

    // These functions are implemented in MeetingLook.cpp.
    void initData();
    void showAwards(int count);
    void showJealousEffect(bool on);
    void showDateFaildMsg();
    void say(const DisplayText& line) { showMsg(line, false); }

    // These functions are implemented in DatesAndChats.cpp.
    void onClickEngage();
    void onClickChat();
    void remindOfDate();
    void warnNoMotion();
    void enterDateList();
    void enterChatStory();

    bool m_busy = false; // while true, the buttons do nothing; during requests, the waiting layer blocks them instead
    engine::WeakRef<ZQCCBNode> m_awardGlow, m_weather, m_hearts;
};

#pragma once

#include "Extensions/ZQTalkLabelTTF.h"
#include "Framework/Screen.h"
#include "ModelManager/affection/AffectionViews.h"
#include "ModelManager/StoryListener.h"

enum class EMOTION_STATE;

// The meeting with the current general, who stands over the dimmed place and speaks. From here the player gives gifts,
// chats, asks for a date, plays the general's game and collects the awards of levels. EmotionManager creates it.
class EmotionEntryScene : public Screen, public MeetingView, public ITalkLabelListener, public IStoryListener {
public:
    static EmotionEntryScene* create() { return engine::make<EmotionEntryScene>(); }
    static EmotionEntryScene* current(); // or null
    bool init() override;
    void onEnter() override;

    void onPopupClosed(); // the gifts, or the places for a date

    // Dialogs, which the rows of the gift screen also open. Without `goOn`, its button only closes the dialog.
    void warnAdmireLvOver(int breakGift, const UiAction<>& goOn = {});
    void tipBuyGift(int gift);
    void giveOrOffer(int gift); // gives one that the player owns, and else offers it for sale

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

    // EmotionEntryScene.cpp: from one state to the next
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

    // MeetingLook.cpp
    void initData();
    void showAwards(int count);
    void showJealousEffect(bool on);
    void showDateFaildMsg();
    void say(const DisplayText& line) { showMsg(line, false); }

    // DatesAndChats.cpp
    void onClickEngage();
    void onClickChat();
    void remindOfDate();
    void warnNoMotion();
    void enterDateList();
    void enterChatStory();

    bool m_busy = false; // the buttons do nothing. During a request, the waiting layer blocks them instead
    engine::WeakRef<ZQCCBNode> m_awardGlow, m_weather, m_hearts;
};

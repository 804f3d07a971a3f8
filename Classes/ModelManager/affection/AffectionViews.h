#pragma once

#include "engine/base/object.h"

#include <cstdint>
#include <string>

// Interfaces through which the affection manager and the server's replies reach the screens of affection.

enum FACE_BUBBLE_TYPE { kShyBubble = 1, kDelightedBubble = 2 };

// The meeting with one general. It's shown inside the screen of the general's place (see PlaceView).
class MeetingView : public engine::Delegate {
public:
    virtual void updateAdmire() = 0;
    virtual void updateBtnState() = 0;
    virtual void playAdmireLvUpAni() = 0;

    // What the general says and shows.
    virtual void showMsg(const std::string& text, bool rich) = 0;
    virtual void showDefaultTalkMsg() = 0;
    virtual void showFaceBubble(FACE_BUBBLE_TYPE bubble) = 0;

    // Called when the player returns from a story.
    virtual void playHeadInAnimation() = 0;
    virtual void playButtonInAnimation() = 0;

    // Called with the server's replies.
    virtual void onChatCheck(bool granted) = 0;
    virtual void onEngageResult(bool granted) = 0;
    virtual void onGameCheck(bool granted) = 0;
};

// The screen of one place on the world map (kAffectionPlaceView).
class PlaceView : public engine::Delegate {
public:
    virtual void onEnterScenario() = 0; // called when the current place or general has changed
    virtual void delayShowDateStory() = 0; // called when the requested date can begin
    virtual void showList() = 0; // called when the server has refused the date; shows the place's generals again

    // Called when the player has picked something up.
    virtual void removeDrop(int drop) = 0;
    virtual void removeFriendDrop(int drop) = 0;
    virtual void showFriendDropFetchTip(uint64_t friendGuid, const std::string& message) = 0;
};

// The screen with the gifts for a general (kGiftView).
class GiftListView : public engine::Delegate {
public:
    virtual void reloadGiftData(bool keepOffset) = 0;
    virtual void refreshTipMsg() = 0; // updates the text about how many gifts can still be bought today
};

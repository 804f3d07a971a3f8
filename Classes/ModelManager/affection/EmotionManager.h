#pragma once

#include "ModelManager/affection/AffectionTables.h"
#include "ModelManager/affection/AffectionViews.h"
#include "ModelManager/affection/EmotionAdmireInfo.h"
#include "ModelManager/affection/Presents.h"
#include "ModelManager/affection/TotalAdmire.h"
#include "ModelManager/ModelBaseManager.h"
#include "ModelManager/StoryListener.h"

#include <map>
#include <set>
#include <span>

class DisplayText;
namespace CProto {
struct stAdmireList;
struct stPresentInfo;
struct ZQCMD_CSC_ASK_DATESC;
struct ZQCMD_CSC_CHAT_STORY_CHECKSC;
struct ZQCMD_CSC_CHAT_STORYSC;
struct ZQCMD_CSC_DATE_ENTERSC;
struct ZQCMD_CSC_GENERAL_ADMIRE_LEVEL_UP_AWARDSC;
struct ZQCMD_CSC_GENERAL_GAME_BEGINSC;
struct ZQCMD_CSC_GENERAL_GAME_ENDSC;
struct ZQCMD_CSC_GENERAL_PRESENTSC;
struct ZQCMD_SC_EMOTION_SYNCSC;
}

// What the player is doing in a meeting with a general. The state is kept while the meeting's screen is closed for a
// mini-game.
enum class EMOTION_STATE { Idle = 0, Chat = 1, DateList = 2, Gifts = 3, Award = 5, Game = 7, Leaving = 9 };
enum class DATE_STATE { None, Story, AwaitingResult, Result };
enum GAME_TYPE : int { kNoGame = -1, kFlyGame, kBubbleGame, kHuntGame };

// Affection: the generals whom the player meets, the gifts for them, and their chats, dates and mini-games.
// WorldMapManager has the places where the generals live. An id of -1 means no general or no place.
class EmotionManager : public AffectionTables, public ModelBaseManager, public IStoryListener {
public:
    static EmotionManager* Instance();

    // The generals that the server has reported. Don't keep the pointers, because the records move when they're synced
    // or sorted. For an unknown general, these functions return null.
    EmotionAdmireInfo* getEmotionAdmireInfoByID(int general);
    EmotionAdmireInfo* getCurEmotionAdmireInfo();
    // Returns all generals. If `sort` is 0, they're in the order of the screen's list from bottom to top: generals at
    // closed places, active generals, all others, jealous generals.
    std::span<const EmotionAdmireInfo> getmotionAdmireInfoVector(int sort);

    // The generals' flags. `index` comes from getAdmireInfoByGenID.
    bool getGenalChatedByID(int index) const { return isSet(m_chatted, index); }
    bool getGeneralJealousByID(int index) const { return isSet(m_jealous, index); }
    bool getGeneralDatingByID(int index) const { return isSet(m_dated, index); }
    bool getGeneralNewByID(int index) const { return isSet(m_new, index); }
    bool getGeneralActiveByID(int index) const { return isSet(m_active, index); }

    // Whether there are jealous generals, according to the server's latest report. Generals whose place was closed at
    // that time don't count.
    bool hasJealous() const { return !m_jealousPlaces.empty(); }
    bool hasJealousInScenario(int place) const { return m_jealousPlaces.contains(place); }
    // Whether the server has marked any general as new or active. Generals whose place isn't open yet don't count.
    bool getHasNewFriend() const { return m_newFriend; }
    void setHasNewFriend(bool has) { m_newFriend = has; }

    // The affection of all generals together, and the bonuses for it.
    int getAllAdditionScore() const;
    const _TotalAdmireAdd& getTotalAddInfo(bool clearLevelUp);
    float getLastTotAdmirePercent() const { return m_bonus.progress(); }
    // Whether a bonus level was reached since the last call of getTotalAddInfo(true).
    bool isTotAdmireLvUp() const { return m_bonusRose; }

    // How many dates, chats and gifts the player has used up today, and the daily limits including bonuses.
    int getAskDateCnt() const { return m_datesAsked; }
    int getDateLimitTot() const;
    int getChatedCnt() const { return m_chatsHad; }
    int getChatLimitTot() const;
    int getGiftBuyNum() const { return m_giftsBought; }
    int getGiftBuyLimitTot() const;
    // Whether the player has enough energy to ask for a date or a chat. Always true, because asking costs nothing.
    bool isMotionEnough(int) const { return true; }

    // The current selection on the screens.
    int getcurGeneralID() const { return m_general; }
    int getcurScenarioID() const { return m_place; }
    EMOTION_STATE getState() const { return m_state; }
    USER_EMOTION_PRESENT_TYPE getGiftType() const { return m_giftTab; }
    int getOriGiftID() const { return m_giftInDetail; }
    // Whether the place's screen begins with a meeting with the current general.
    bool getDirectVisit() const { return m_directVisit; }
    void setcurGeneralID(int general) { m_general = general; }
    void setcurScenarioID(int place) { m_place = place; }
    void setState(EMOTION_STATE state) { m_state = state; }
    void setGiftType(USER_EMOTION_PRESENT_TYPE tab) { m_giftTab = tab; }
    void setOriGiftID(int gift) { m_giftInDetail = gift; }
    void setDirectVisit(bool direct) { m_directVisit = direct; }
    bool onDirectVisit(int general); // opens the general's place; if that's impossible, shows a tip and returns false

    // Creates the screen of a meeting, and removes that of the previous meeting. The caller has to show the new screen.
    template <class Screen>
    Screen* createEntryScene()
    {
        clearEntryScene();
        auto* screen = Screen::create();
        m_meeting = screen;
        return screen;
    }
    MeetingView* getEntryScene() const { return m_meeting; } // null if there's none
    void clearEntryScene(); // closes the meeting's screen

    // The gifts that the player owns, and those that a general accepts.
    std::span<const PresentInfo> getPresentInfos() const { return m_presents; }
    const PresentInfo* getPresentInfoByID(int gift) const; // null if there's none
    int getPresentById(int gift) const; // how many of that gift the player owns
    // The gifts that the player owns come first, sorted by id, then those for sale.
    std::vector<GiftCellInfo> getGenGiftsInfo(int general, USER_EMOTION_PRESENT_TYPE tab) const;
    std::vector<GiftCellInfo> getCurGenGiftsInfo() const { return getGenGiftsInfo(m_general, m_giftTab); }
    std::optional<std::string> getCurGenTodayGiftName() const; // no value if there's no current general
    void showGiftOriginDataView(int gift);

    // Chats. Each general's next story is chosen once, and stays the same until it has been played.
    int getChatIDByGenID(int general); // a story's id; below 1 if there's none
    void clearChatIDByGenID(int general) { m_chatStories.erase(general); }

    // Dates. The player arranges a date, goes to the place, sees the story, and gets a result, as after a battle.
    bool getDated() const { return m_dateGeneral != -1; } // whether a date is arranged
    int getDatingGeneralID() const { return m_dateGeneral; }
    int getDateScenarioID() const { return m_datePlace; }
    std::optional<std::string> getCurDateLocationName() const;
    DATE_STATE getDateState() const { return m_dateState; }
    void sendReqEnterDate(int place, int story);
    bool onEnterDate(int stage, int general, int place); // returns whether the date's story has begun
    void onDateCompleted(); // called when the player has seen the result

    // Called after the story of a chat, a date or a jealous general.
    void onStoryCompleted(STORY_COMPLETE_TYPE type, bool skipped) override;

    // Affection that was gained during a story is kept here until the story's script shows it.
    void cacheAdmireAward(int points) { m_waitingAward = points; }
    void showCachedAdmireAward();
    static void showAdmireAward(int points);

    // Mini-games. The server grants a game, which is played in a scene of its own. The score is sent when the player is
    // back with the general.
    static GAME_TYPE getGameTypeByGenID(int general);
    bool isCurGameAvailable(); // whether the current general has a game
    bool checkStartGame(); // asks the server for a game; returns false if the player can't play any more today
    void doStartGame();
    GAME_TYPE getCurGameType() const { return m_gameType; }
    void setCurGameType(GAME_TYPE type) { m_gameType = type; }
    int getCurGameScore() const { return m_play.score; }
    void onShareGameResult(int score);
    void onGameOver(int score);
    bool hasGameResult() const { return m_play.over; } // whether there's a result that hasn't been sent to the server
    void sendGameResult();

    // Replies and pushes from the server.
    void parseZQCMD_EMOTION_SYNC(const CProto::ZQCMD_SC_EMOTION_SYNCSC& sync);
    void parseZQCMD_GENERAL_PRESENT(const CProto::ZQCMD_CSC_GENERAL_PRESENTSC& reply);
    void parseZQCMD_GENERAL_AMIRE_LVEL_UP_GIFT(const CProto::ZQCMD_CSC_GENERAL_ADMIRE_LEVEL_UP_AWARDSC& reply);
    void parseZQCMD_CSC_CHAT_STORY_CHECK(const CProto::ZQCMD_CSC_CHAT_STORY_CHECKSC& reply);
    // Handles the reply to a choice in a chat or date.
    void parseZQCMD_CHAT_STORY(const CProto::ZQCMD_CSC_CHAT_STORYSC& reply);
    void parseZQCMD_ASK_DATE(const CProto::ZQCMD_CSC_ASK_DATESC& reply);
    void parseZQCMD_CSC_DATE_ENTER(const CProto::ZQCMD_CSC_DATE_ENTERSC& reply);
    void parseZQCMD_CSC_GENERAL_GAME_BEGIN(const CProto::ZQCMD_CSC_GENERAL_GAME_BEGINSC& reply);
    void parseZQCMD_CSC_GENERAL_GAME_END(const CProto::ZQCMD_CSC_GENERAL_GAME_ENDSC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override { return loadTables() ? 0 : -1; }
    // Doesn't clear the generals' flags and today's counts, because the next sync replaces them.
    void ReleaseData() override;

private:
    static constexpr int kFlaggedGenerals = 100;

    // A mini-game that the server has granted.
    struct Play {
        int general = -1;
        uint32_t ticket = 0;
        int score = 0;
        bool over = false;
    };

    EmotionManager() = default;

    static bool isSet(const BitString& flags, int index) { return index < kFlaggedGenerals && flags[index]; }
    static void tell(const DisplayText& tip);
    void findJealousPlaces();
    void syncAdmireList(const CProto::stAdmireList& list);
    void celebrate(int level);
    void updateTotalAddInfo();
    void setGameCntByID(int general, int plays);

    void syncPresent(const CProto::stPresentInfo& report);
    bool opensALevel(int general, int gift) const;
    void updateGiftScene(bool rowGone);
    void thankFor(int gift, bool favouriteOfTheDay);

    void endChat();
    void onDateResult();

    std::vector<EmotionAdmireInfo> m_generals;
    std::vector<PresentInfo> m_presents;
    BitString m_chatted, m_jealous, m_dated, m_new, m_active;
    std::set<int> m_jealousPlaces;
    bool m_newFriend = false;
    int m_datesAsked = 0, m_chatsHad = 0, m_giftsBought = 0;

    _TotalAdmireAdd m_bonus;
    bool m_bonusKnown = false, m_bonusRose = false;

    engine::WeakRef<MeetingView> m_meeting;
    int m_general = 0, m_place = 0, m_giftInDetail = 0;
    EMOTION_STATE m_state = EMOTION_STATE::Idle;
    USER_EMOTION_PRESENT_TYPE m_giftTab = kNoPresents;
    bool m_directVisit = false;

    std::map<int, int> m_chatStories; // the key is the general's id
    int m_dateGeneral = -1, m_datePlace = -1;
    DATE_STATE m_dateState = DATE_STATE::None;
    int m_waitingAward = 0;
    GAME_TYPE m_gameType = kNoGame;
    Play m_play;
};

#pragma once

#include "engine/base/geometry.h"
#include "ModelManager/BitString.h"

#include <string>

namespace CProto {
struct stAdmireInfo;
}
namespace general {
class generalinfo;
}
namespace generalAdmire {
class generalAdmireInfo;
class generalAdmireLevel;
class generalGame;
}
namespace scenario {
class scenarioInfo;
}

// One general's relation to the player: what the server has reported, and what the tables say about that. The tables
// are read on every call. If they have no row, a text is empty and a number is -1, unless a comment says otherwise.
//
// EmotionManager owns these records, and moves them in memory. Screens keep the general's id instead.
class EmotionAdmireInfo {
public: // nothing in the game uses admireLastLimit, des, hasAward, hasSendGift, send_gift_talk or today_fav_talk
    enum Relation { kFriendship = 0, kRomance = 1 }; // a romance depends on the player's sex
    static constexpr int kNoBreakGift = -1, kTopLevel = -2;

    explicit EmotionAdmireInfo(int general)
        : m_general(general)
    {
    }
    void update(const CProto::stAdmireInfo& report);
    void setGameCnt(int plays) { m_plays = plays; }

    // Who the general is
    int generalID() const { return m_general; }
    std::string name() const;
    int sex() const;
    int emotionType() const; // a Relation
    std::string iconpath() const; // the face
    std::string modelpath() const; // the figure
    int icon_dir() const; // not 0: the figure is mirrored
    engine::Point icon_pos() const;

    // Where the general lives
    int senearioID() const;
    std::string senearioName() const;
    bool onboard() const; // is somewhere on the map
    bool issenarioopen() const;

    // Affection
    int admireValue() const { return m_score; }
    bool admireDirection() const { return m_rising; } // false: the last report has lowered it
    int admireLevel() const;
    int admireLastLimit() const; // the score at which the current level began; else 0
    int admireLimit() const; // the score at which the next level begins; else 0
    std::string icon(int playerSex) const; // the level's icon: a frame's name
    std::string des(int playerSex) const;
    bool hasAward() const { return getAwardNum() > 0; } // an award for a level waits to be collected
    int getAwardNum() const;

    // One point below the next level, every relation except a friendship needs a certain gift to go on.
    int getBreakAdmireLvGiftID() const; // or one of the constants above
    std::string getBreakAdmireLvGiftName() const;
    bool isAdvLvWarned(); // whether the player has been told about that gift; marks them as told

    // Today
    bool chatted() const;
    bool dated() const; // there was a date today, and it's over
    bool dating() const; // a date is arranged
    bool jealous() const;
    bool isnew() const;
    bool isactive() const;

    // Chats, dates and gifts
    int getRandomChatStoryID() const; // below 1: none
    int dateJealousyStoryID() const; // 0: none
    bool hasBeenToSenario(int place) const;
    bool hasSendGift(int index) const;
    std::string dateSuccessMsg() const;
    std::string dateFailedMsg() const;
    std::string dateFailChat() const; // "not now", whatever the player has asked for
    std::string send_gift_talk(int gift) const;
    std::string today_fav_talk(int gift) const; // if it's the favourite of the day

    // The general's mini-game
    const generalAdmire::generalGame* getGameInfo() const; // or null
    bool hasGame() const { return getGameInfo() != nullptr; }
    int gametype() const;
    int gameCnt() const { return m_plays; } // plays that are left
    std::string desBeforeGame() const;
    std::string desAfterGame() const;

private:
    struct LevelLook {
        std::string icon, text;
    };

    int index() const; // the general's index in the server's flags
    const general::generalinfo* hero() const;
    const scenario::scenarioInfo* home() const;
    const generalAdmire::generalAdmireInfo* settings() const;
    const generalAdmire::generalAdmireLevel* level() const;
    const generalAdmire::generalAdmireLevel* nextLevel() const;
    LevelLook levelLook(int playerSex) const;
    bool hasPlayersSex() const;

    int m_general;
    int m_score = 0, m_plays = 0;
    BitString m_awards, m_visited, m_giftsSent; // by level, by place, by gift
    bool m_rising = true, m_warned = false;
};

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

// One general's relation to the player. Combines what the server has reported with the general's rows in the tables,
// which are looked up in each call. If there's no row, a text is empty and a number is -1, unless a comment says
// otherwise.
//
// EmotionManager owns these records and moves them in memory, so screens keep the general's id instead of a pointer.
class EmotionAdmireInfo {
public:
    // A romance has different texts and gifts for male and female players.
    enum Relation { kFriendship = 0, kRomance = 1 };
    static constexpr int kNoBreakGift = -1, kTopLevel = -2;

    explicit EmotionAdmireInfo(int general)
        : m_general(general)
    {
    }
    void update(const CProto::stAdmireInfo& report);
    void setGameCnt(int plays) { m_plays = plays; }

    int generalID() const { return m_general; }
    std::string name() const;
    int sex() const;
    int emotionType() const; // the value is a Relation
    std::string iconpath() const; // the path of the general's face
    std::string modelpath() const; // the path of the general's figure
    int icon_dir() const; // if it isn't 0, the figure is mirrored
    engine::Point icon_pos() const;

    // The place where the general lives.
    int senearioID() const;
    std::string senearioName() const;
    bool onboard() const; // true if the general lives somewhere on the map
    bool issenarioopen() const;

    int admireValue() const { return m_score; }
    bool admireDirection() const { return m_rising; } // false if the last report lowered the score
    int admireLevel() const;
    int admireLastLimit() const; // the score at which the current level began; 0 if there's no level
    int admireLimit() const; // the score at which the next level begins; 0 if there's none
    std::string icon(int playerSex) const; // the name of the sprite frame with the level's icon
    std::string des(int playerSex) const;
    bool hasAward() const { return getAwardNum() > 0; } // whether an award for a reached level waits to be collected
    int getAwardNum() const;

    // A romance stops growing one point below the next level until the player gives the general a certain gift. A
    // friendship doesn't.
    int getBreakAdmireLvGiftID() const; // a gift's id, kNoBreakGift or kTopLevel
    std::string getBreakAdmireLvGiftName() const;
    bool isAdvLvWarned(); // false only in the first call, so that the caller tells the player about the gift once

    // What has happened today.
    bool chatted() const;
    bool dated() const; // true if there was a date today and it's over
    bool dating() const; // true if a date is arranged
    bool jealous() const;
    bool isnew() const;
    bool isactive() const;

    int getRandomChatStoryID() const; // below 1 if there's none
    int dateJealousyStoryID() const; // 0 if there's none
    bool hasBeenToSenario(int place) const;
    bool hasSendGift(int index) const;
    std::string dateSuccessMsg() const;
    std::string dateFailedMsg() const;
    std::string dateFailChat() const; // what the general says to refuse a chat, a date or a game
    std::string send_gift_talk(int gift) const;
    std::string today_fav_talk(int gift) const; // empty unless the gift is the favourite of the day

    const generalAdmire::generalGame* getGameInfo() const; // null if there's none
    bool hasGame() const { return getGameInfo() != nullptr; }
    int gametype() const;
    int gameCnt() const { return m_plays; } // how often the player can still play today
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
    // The levels whose awards can be claimed, the places of past dates, and the gifts that the general has received.
    BitString m_awards, m_visited, m_giftsSent;
    bool m_rising = true, m_warned = false;
};

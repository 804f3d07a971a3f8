#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace CProto {
struct ZQCMD_CSC_RESOURCE_SYNSC;
}
namespace chat {
class chatlist;
class chatStoryInfo;
}
namespace date {
class dateAskInfo;
class datelist;
class dateStageInfo;
}
namespace drop {
class droplist;
class droplistInfo;
class friendDropInfo;
}
namespace generalAdmire {
class emotionbasicInfo;
class generalAdmireInfo;
class generalAdmireLevel;
class generalAdmirelist;
class generalGame;
class generalgiftinfo;
class giftinfo;
}
class ZQTextBuilder;

// What generals like and say, the levels of affection, and the rules of dates. A base of EmotionManager. Look-ups
// return the first row that fits, or null. Rows are valid until the next login or logout.
class AffectionTables {
public:
    // Generals. The server's flags are numbered by a general's index, which is its position in the table. -1: none.
    const generalAdmire::generalAdmireInfo* getGeneralAdmireInfoByID(int general) const;
    int getAdmireInfoByGenID(int general) const; // the general's index
    int getGenIDByAdmireIdx(int index) const;
    const generalAdmire::generalGame* getGameInfoByID(int general) const;

    // Levels of one general's affection
    const generalAdmire::generalAdmireLevel* getGeneralAdmireLevelByScore(unsigned score) const;
    const generalAdmire::generalAdmireLevel* getNextGeneralAdmireLevelByScore(unsigned score) const;

    // Levels of all generals' affection together
    std::string getAdditionDesByLv(int level) const; // nothing in the game uses these two
    // Adds the bonuses that are reached, then the next one. False: none is reached.
    bool getAllAdditionTipByScore(ZQTextBuilder& text, int total) const;

    // Gifts. Each general has a favourite for each weekday, by the device's clock.
    const generalAdmire::giftinfo* getGiftInfoByID(int gift) const;
    const generalAdmire::generalgiftinfo* getGenGiftInfoByID(int general, int gift) const;
    int getGenTodayGiftID(int general) const; // 0: none
    int getGenTodayGiftAdmire(int general) const; // nothing in the game uses it
    static int getTodayWeek(); // 0 is Sunday

    // Chats
    const chat::chatStoryInfo* getChatStoryInfoByID(int id) const;
    int pickChatStory(int general, int level, bool sameSex) const; // a story's id; below 1: none
    std::optional<std::string> getDefualtChatMsgRandom(int general, int playerSex, int level) const; // sex -1: any

    // Dates
    std::vector<int> isSenarioOpenForDate(int general, int level) const; // places for a date, open or not
    int getGenSenarioPrefer(int place, int general) const; // -1 to 1; -2: the general never goes there
    std::optional<std::string> getDateTalkMsgRandom(int place, int general) const;
    const date::dateStageInfo* getDateStageInfoByID(int stage) const;

    // Where things to pick up lie at a place
    const drop::droplistInfo* getDropListInfoByID(int id) const;
    const drop::friendDropInfo* getFriendDropListInfoByID(int id) const;

    // Rules. The limits are for a day, before any bonus.
    int getDateLevelLimit() const; // the level of affection from which a date can be asked for
    int getDateMotionCost() const; // the energy that a date costs
    int getChatMotionCost() const { return 0; }
    int getAdmireMaxCur() const; // the highest score that's shown; below 1: no limit
    int getDateLimit() const;
    int getChatLimit() const;
    int getGiftBuyLimit() const;

    // A whole table, or rows of one, from the server. The handler of that message doesn't call these functions.
    void parseAdmireStaticData(const CProto::ZQCMD_CSC_RESOURCE_SYNSC& push); // nothing in the game uses these four
    void parseChatStaticData(const CProto::ZQCMD_CSC_RESOURCE_SYNSC& push);
    void parseDropStaticData(const CProto::ZQCMD_CSC_RESOURCE_SYNSC& push);
    void parseDateStaticData(const CProto::ZQCMD_CSC_RESOURCE_SYNSC& push);

protected:
    AffectionTables();
    ~AffectionTables();
    const generalAdmire::generalAdmirelist& admireTable() const { return *m_admire; }
    bool loadTables(); // false: not all of them
    void clearTables();

private:
    const generalAdmire::emotionbasicInfo* rules() const;
    const date::dateAskInfo* invitation(int place, int general) const;

    std::unique_ptr<generalAdmire::generalAdmirelist> m_admire;
    std::unique_ptr<chat::chatlist> m_chats;
    std::unique_ptr<drop::droplist> m_drops;
    std::unique_ptr<date::datelist> m_dates;
};

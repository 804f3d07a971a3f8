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

// The tables of affection: what generals like and say, the levels of affection, and the rules of dates. EmotionManager
// derives from this class. Look-ups return the first row that fits, or null. Rows are valid until the next login or
// logout.
class AffectionTables {
public:
    // Generals. A general's index is their position in the table, and the server's lists of flags use the same index.
    // Functions that return an id or an index return -1 if there's no such general.
    const generalAdmire::generalAdmireInfo* getGeneralAdmireInfoByID(int general) const;
    int getAdmireInfoByGenID(int general) const; // the general's index
    int getGenIDByAdmireIdx(int index) const;
    const generalAdmire::generalGame* getGameInfoByID(int general) const;

    // The levels of one general's affection.
    const generalAdmire::generalAdmireLevel* getGeneralAdmireLevelByScore(unsigned score) const;
    const generalAdmire::generalAdmireLevel* getNextGeneralAdmireLevelByScore(unsigned score) const;

    // The bonuses that the player gets for the total affection of all generals.
    std::string getAdditionDesByLv(int level) const;
    // Appends texts about all bonuses that the player has reached, and about the next bonus. Returns false if the
    // player hasn't reached any.
    bool getAllAdditionTipByScore(ZQTextBuilder& text, int total) const;

    // Gifts. Each general has a favourite gift for each day of the week, by the device's clock.
    const generalAdmire::giftinfo* getGiftInfoByID(int gift) const;
    const generalAdmire::generalgiftinfo* getGenGiftInfoByID(int general, int gift) const;
    int getGenTodayGiftID(int general) const; // 0 if there's none
    int getGenTodayGiftAdmire(int general) const;
    static int getTodayWeek(); // 0 is Sunday

    // Chats with a general.
    const chat::chatStoryInfo* getChatStoryInfoByID(int id) const;
    int pickChatStory(int general, int level, bool sameSex) const; // the id of a random story; below 1 if there's none
    // A random line that the general says. Some lines are only for male or only for female players.
    std::optional<std::string> getDefualtChatMsgRandom(int general, int playerSex, int level) const;

    // Dates. isSenarioOpenForDate returns the places where the general would go, including closed ones.
    std::vector<int> isSenarioOpenForDate(int general, int level) const;
    // How much the general likes the place, from -1 to 1. Returns -2 if the general never goes there.
    int getGenSenarioPrefer(int place, int general) const;
    std::optional<std::string> getDateTalkMsgRandom(int place, int general) const;
    const date::dateStageInfo* getDateStageInfoByID(int stage) const;

    // The drops: things to pick up at a place, and their positions.
    const drop::droplistInfo* getDropListInfoByID(int id) const;
    const drop::friendDropInfo* getFriendDropListInfoByID(int id) const;

    // Rules. The limits for dates, chats and bought gifts are per day and exclude bonuses.
    int getDateLevelLimit() const; // the level of affection from which the player can ask for a date
    int getDateMotionCost() const; // the energy that a date costs
    int getChatMotionCost() const { return 0; }
    int getAdmireMaxCur() const; // the most points that the affection bar can show; 0 or less: no limit
    int getDateLimit() const;
    int getChatLimit() const;
    int getGiftBuyLimit() const;

    // These functions take a table or changed rows from the server. Nothing calls them, because the client ignores the
    // server's message with the tables.
    void parseAdmireStaticData(const CProto::ZQCMD_CSC_RESOURCE_SYNSC& push);
    void parseChatStaticData(const CProto::ZQCMD_CSC_RESOURCE_SYNSC& push);
    void parseDropStaticData(const CProto::ZQCMD_CSC_RESOURCE_SYNSC& push);
    void parseDateStaticData(const CProto::ZQCMD_CSC_RESOURCE_SYNSC& push);

protected:
    AffectionTables();
    ~AffectionTables();
    const generalAdmire::generalAdmirelist& admireTable() const { return *m_admire; }
    bool loadTables(); // returns false if a table couldn't be loaded
    void clearTables();

private:
    const generalAdmire::emotionbasicInfo* rules() const;
    const date::dateAskInfo* invitation(int place, int general) const;

    std::unique_ptr<generalAdmire::generalAdmirelist> m_admire;
    std::unique_ptr<chat::chatlist> m_chats;
    std::unique_ptr<drop::droplist> m_drops;
    std::unique_ptr<date::datelist> m_dates;
};

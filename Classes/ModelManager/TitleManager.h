#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <vector>

namespace CProto {
struct stTitleListData;
struct ZQCMD_CSC_TITLE_ADDSC;
}
namespace title {
class titledata;
class titledatalist;
class titleinfo;
class titlelist;
}

enum TitleUseState { kTitleNotObtained, kTitleObtained, kTitleInUse, kTitleExpired };

// A title that the player has just earned.
struct NEWTITLE_DATA {
    int showType = 0; // 1 if the popup about the title stays open until the player closes it
    int titleId = -1;
};

// The titles that players earn and wear: the table of all titles, and the player's own titles as the server last listed
// them.
class TitleManager : public ModelBaseManager {
public:
    static TitleManager* Instance();

    const title::titleinfo* getTitleInfoById(int id) const; // a row of the table, or null
    const title::titledata* getTitleDataById(int id) const; // a title that the player has, or null
    const title::titledata* getTitleDataInUse() const;
    std::string getTitleNameInUse() const; // empty if there's none

    // The player's titles, as the two tabs of the titles screen show them.
    const std::vector<title::titledata>& getGameTitle() const { return m_gameTitles; }
    const std::vector<title::titledata>& getSpecTitle() const { return m_specialTitles; }

    // To store the server's list of titles, first reset the old list, then add the titles one by one, then save.
    void setDynamicVersion(uint32_t version);
    void resetTitleListData();
    void parseTitleDynamicData(const CProto::stTitleListData& title);
    int saveDynamicList();
    void notifyUpdateTitleListView();

    // New titles wait here until their popup can be shown (see News.h).
    void parseTitleNewGainedData(const CProto::ZQCMD_CSC_TITLE_ADDSC& message);
    int getNewGainedTitleNum() const { return int(m_newTitles.size()); }
    // Takes the next new title from the queue. From now on, the popup shows this title.
    NEWTITLE_DATA popNewGainedTitle();
    void pushNewGainedTitleID(NEWTITLE_DATA title) { m_newTitles.push_back(title); }
    void clearNewGainedTitleArray() { m_newTitles.clear(); }
    int getNewGainedTitleID() const { return m_boxTitle.titleId; } // the title that the popup shows
    void setNewGainedTitleID(int id) { m_boxTitle.titleId = id; }
    int getNewGainedTitleShowType() const { return m_boxTitle.showType; }

    // The title that's selected on the titles screen; -1 if there's none.
    int getDefaultSelTitleID() const { return m_selected; }
    void setDefaultSelTitleID(int id) { m_selected = id; }

    // These functions return an empty text when there's nothing to show.
    std::string getTitleIconFullPath(int id) const;
    static std::string getRewardTitleAttString(int attribute);
    static std::string getRewardTitleValueString(int attribute, int value);
    // A text that says how long a title from the table lasts.
    static std::string getTimeOutStr(int type, const std::string& value);
    static std::string getTimeRemainStr(int64_t deadline);

    static bool isAbsoluteTimeExpired(const std::string& date); // the format is yyyymmddhhmm
    static bool isDeadLineTimeExpired(int64_t deadline);
    bool isTitleOutOfDate(int id) const;
    void refreshExpiredState();

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    TitleManager();
    ~TitleManager() override;
    void sortIntoTabs();

    std::unique_ptr<title::titlelist> m_table;
    std::unique_ptr<title::titledatalist> m_titles; // the player's own titles
    std::vector<title::titledata> m_gameTitles, m_specialTitles;
    std::deque<NEWTITLE_DATA> m_newTitles;
    NEWTITLE_DATA m_boxTitle { 0, 0 };
    int m_selected = -1;
};

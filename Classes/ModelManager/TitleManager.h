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
    int showType = 0; // 1: the box about the title stays until the player closes it; else it closes by itself
    int titleId = -1;
};

// The titles that players earn and wear: their table, and the player's own as the server last listed them.
class TitleManager : public ModelBaseManager {
public: // nothing in the game uses setNewGainedTitleID
    static TitleManager* Instance();

    const title::titleinfo* getTitleInfoById(int id) const; // a row of the table, or null
    const title::titledata* getTitleDataById(int id) const; // a title that the player has, or null
    const title::titledata* getTitleDataInUse() const;
    std::string getTitleNameInUse() const; // empty: none

    // The two tabs of the titles screen, as the server's last list had them.
    const std::vector<title::titledata>& getGameTitle() const { return m_gameTitles; }
    const std::vector<title::titledata>& getSpecTitle() const { return m_specialTitles; }

    // For the server's list: first reset, then add the titles one by one, then save.
    void setDynamicVersion(uint32_t version);
    void resetTitleListData();
    void parseTitleDynamicData(const CProto::stTitleListData& title);
    int saveDynamicList();
    void notifyUpdateTitleListView();

    // New titles wait here for their moment (News.h).
    void parseTitleNewGainedData(const CProto::ZQCMD_CSC_TITLE_ADDSC& message);
    int getNewGainedTitleNum() const { return int(m_newTitles.size()); }
    NEWTITLE_DATA popNewGainedTitle(); // takes out the oldest, which the box shows from now on
    void pushNewGainedTitleID(NEWTITLE_DATA title) { m_newTitles.push_back(title); }
    void clearNewGainedTitleArray() { m_newTitles.clear(); }
    int getNewGainedTitleID() const { return m_boxTitle.titleId; } // the title that the box shows
    void setNewGainedTitleID(int id) { m_boxTitle.titleId = id; }
    int getNewGainedTitleShowType() const { return m_boxTitle.showType; }

    int getDefaultSelTitleID() const { return m_selected; } // the title selected in the titles screen; -1: none
    void setDefaultSelTitleID(int id) { m_selected = id; }

    // Texts. All are empty when there's nothing to show.
    std::string getTitleIconFullPath(int id) const;
    static std::string getRewardTitleAttString(int attribute);
    static std::string getRewardTitleValueString(int attribute, int value);
    static std::string getTimeOutStr(int type, const std::string& value); // how long a title of the table lasts
    static std::string getTimeRemainStr(int64_t deadline);

    static bool isAbsoluteTimeExpired(const std::string& date); // yyyymmddhhmm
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
    std::unique_ptr<title::titledatalist> m_titles; // the player's
    std::vector<title::titledata> m_gameTitles, m_specialTitles;
    std::deque<NEWTITLE_DATA> m_newTitles;
    NEWTITLE_DATA m_boxTitle { 0, 0 };
    int m_selected = -1;
};

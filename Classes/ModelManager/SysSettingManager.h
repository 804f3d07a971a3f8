#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <memory>
#include <string>
#include <vector>

namespace notice {
class noticeInfo;
class noticelist;
}

// The notice board. (The switches of music and effects are the AudioManager's.)
class SysSettingManager : public ModelBaseManager {
public: // nothing in the game uses showSystemSetView or getNoticeInfoByID
    static SysSettingManager* Instance();

    static void showSystemSetView();

    // The notices for the player's server, in the order of their table.
    int getNoticeInfoShownCount() const { return int(m_shown.size()); }
    const notice::noticeInfo* getNoticeInfoByShownIndex(int index) const; // null past the end
    const notice::noticeInfo* getNoticeInfoByID(int id) const; // searches all notices, not only the shown ones
    std::string getGameForumAddressStr() const; // empty: none, or not a web address
    void showNoticeBoardView(); // shows a tip instead if there's nothing new
    // Whether the board opens on its first notice.
    void setShowDetailDirectly(bool show) { m_showDetail = show; }
    bool isShowDetailDirectly() const { return m_showDetail; }

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    SysSettingManager();
    ~SysSettingManager() override;

    std::unique_ptr<notice::noticelist> m_table;
    std::vector<const notice::noticeInfo*> m_shown; // rows of the table
    bool m_showDetail = false;
};

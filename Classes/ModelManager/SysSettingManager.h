#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <memory>
#include <string>
#include <vector>

namespace notice {
class noticeInfo;
class noticelist;
}

// Despite its name, this manager only has the notice board. The AudioManager keeps the settings for music and effects.
class SysSettingManager : public ModelBaseManager {
public:
    static SysSettingManager* Instance();

    static void showSystemSetView();

    // The notices for the player's server, in the order of their table.
    int getNoticeInfoShownCount() const { return int(m_shown.size()); }
    const notice::noticeInfo* getNoticeInfoByShownIndex(int index) const; // null if there's none
    const notice::noticeInfo* getNoticeInfoByID(int id) const; // searches all notices, not only the shown ones
    std::string getGameForumAddressStr() const; // empty if there's none, or if it isn't a web address
    void showNoticeBoardView(); // if there are no notices, shows a tip instead
    // Whether the board opens with its first notice instead of the list.
    void setShowDetailDirectly(bool show) { m_showDetail = show; }
    bool isShowDetailDirectly() const { return m_showDetail; }

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    SysSettingManager();
    ~SysSettingManager() override;

    std::unique_ptr<notice::noticelist> m_table;
    std::vector<const notice::noticeInfo*> m_shown; // the notices for this player's server, as rows of m_table
    bool m_showDetail = false;
};

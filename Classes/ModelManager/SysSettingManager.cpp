/*
 * Loads the table of notices and picks out those meant for the player's partition. readLocalData
 * fills m_shown with pointers into m_table, and the notice board then reads its rows by position.
 * Those pointers hold only while the table is unchanged, so both are refreshed and released
 * together.
 */
#include "ModelManager/SysSettingManager.h"

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "Model/notice.pb.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"

#include <algorithm>
#include <cstdlib>

SysSettingManager* SysSettingManager::Instance()
{
    static SysSettingManager manager;
    return &manager;
}

SysSettingManager::SysSettingManager()
    : m_table(std::make_unique<notice::noticelist>())
{
}

SysSettingManager::~SysSettingManager() = default;

void SysSettingManager::showSystemSetView()
{
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kSettingsView);
}

const notice::noticeInfo* SysSettingManager::getNoticeInfoByShownIndex(int index) const
{
    auto* row = atIndex(m_shown, index);
    return row ? *row : nullptr;
}

const notice::noticeInfo* SysSettingManager::getNoticeInfoByID(int id) const
{
    return firstWhere(m_table->notices(), [id](auto& row) { return row.id() == id; });
}

// Only the table's first row counts, even if that notice isn't shown to this player.
std::string SysSettingManager::getGameForumAddressStr() const
{
    // The address comes from a downloaded table, and the host would open any kind of address. Only web addresses are
    // allowed.
    const auto address = m_table->notices().empty() ? "" : m_table->notices(0).forum();
    return address.starts_with("http://") || address.starts_with("https://") ? address : "";
}

void SysSettingManager::showNoticeBoardView()
{
    if (m_shown.empty())
        return ZQTipManager::Instance()->ShowCenterTip(kTextNoNewsToday, 3);
    CGame::Instance()->ShowPopup(kNoticeBoardView);
    // A request to open with the first notice counts for one opening. If only the tip appears, the
    // request stays.
    m_showDetail = false;
}

int SysSettingManager::readLocalData()
{
    constexpr int kEverywhere = -1;
    // The old pointers must go before the table is loaded again, because loading can replace the
    // rows.
    m_shown.clear();
    ModelParseUtil::loadTable(*m_table);
    int partition = featureHooks().partition();
    for (auto& row : m_table->notices()) {
        std::vector<std::string> servers;
        ZQStringTool::split(row.serveridlist(), "|", servers);
        // For partition 7, the lists "3|7" and "-1" both match, but "3|17" doesn't, because whole
        // numbers are compared. A row that matches twice is still added once.
        if (std::ranges::any_of(servers, [partition](auto& server) {
                int id = std::atoi(server.c_str());
                return id == partition || id == kEverywhere;
            }))
            m_shown.push_back(&row);
    }
    return 0;
}

void SysSettingManager::ReleaseData()
{
    m_shown.clear();
    m_table->Clear();
}

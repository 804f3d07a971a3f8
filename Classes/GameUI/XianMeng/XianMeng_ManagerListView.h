#pragma once

#include "Framework/Screen.h"

// Manages the league as a whole. All members see its buildings. In the rows below, elders can advertise for new
// members, and the leader can also dissolve the league.
class XianMeng_ManagerListView : public Screen {
public:
    bool init() override;
    void refresh() override;
    void onForGround() override { refresh(); }

private:
    void showRow(SceneCell& row, int index);
    void onBroadcast();
    void onDismiss();

    LoadedSheets m_sheets { "publish/xianmeng/xm_zy.plist" };
    std::vector<int> m_buildings; // ids of the buildings that have levels
    int m_actions = 0; // number of rows below the buildings
};

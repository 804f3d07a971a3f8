#pragma once

#include "Framework/Screen.h"

// Lists the league's buildings. For elders and the leader, there's also a row with a button to advertise for new
// members. For the leader, another row has a button to dissolve the league.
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

#pragma once

#include "Framework/Screen.h"

// What can be done for the league as a whole. Its buildings are listed for everybody; below them an elder finds the
// call for new members, and the leader also the way to dissolve it.
class XianMeng_ManagerListView : public Screen {
public:
    bool init() override;
    void refresh() override;
    void onForGround() override { refresh(); }

private:
    void showRow(SceneCell& row, int index);
    void onBroadcast();
    void onDismiss();

    SheetUse m_sheets { "publish/xianmeng/xm_zy.plist" };
    std::vector<int> m_buildings; // those that have a level
    int m_deeds = 0; // rows below them
};

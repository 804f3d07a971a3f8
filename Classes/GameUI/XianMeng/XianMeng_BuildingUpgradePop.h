#pragma once

#include "Framework/Screen.h"

// Shows what the next level of a league's building brings and costs. It closes when the server has replied to the
// upgrade.
class XianMeng_BuildingUpgradePop : public Screen {
public:
    bool init() override;
    void refresh() override;
    void setUpgradeData(int type, int building, int level); // closes the popup if there's no next level

private:
    void onUpgrade();
    void refuse(STR_CONST text);

    int m_type = 0, m_building = -1, m_level = 1;
};

std::string buildingLevelText(int level);

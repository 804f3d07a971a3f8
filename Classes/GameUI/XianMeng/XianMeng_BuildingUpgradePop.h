#pragma once

#include "Framework/Screen.h"

// What the next level of a league's building brings and costs. The reply to the upgrade closes it.
class XianMeng_BuildingUpgradePop : public Screen {
public:
    bool init() override;
    void refresh() override;
    void setUpgradeData(int type, int building, int level); // closes it when there's no next level

private:
    void onUpgrade();
    void refuse(STR_CONST text);

    int m_type = 0, m_building = -1, m_level = 1;
};

std::string buildingLevelText(int level);

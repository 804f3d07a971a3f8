#pragma once

#include "Framework/Screen.h"

// The league's home: its grounds with a house for each building, its name and notice, and the ways to its lists.
class XianMeng_MainView : public Screen {
public:
    bool init() override;
    void refresh() override; // the texts; a building that came later stands here at the next visit

    void onEnter() override;
    void onExit() override;
    void onForGround() override;
    void visit() override;
    engine::Point getTickerPosition() const override;

private:
    void addBuilding(int id);

    std::map<int, engine::Ref<ZQCCBNode>> m_houses; // by building
};

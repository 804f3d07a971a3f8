#pragma once

#include "Framework/Screen.h"

// The league's home screen. It shows a house for each building, the league's name and notice, and buttons that open its
// lists.
class XianMeng_MainView : public Screen {
public:
    bool init() override;
    void refresh() override; // updates the texts; new buildings appear only when the screen is opened again

    void onEnter() override;
    void onExit() override;
    void onForGround() override;
    void visit() override;
    engine::Point getTickerPosition() const override;

private:
    void addBuilding(int id);

    std::map<int, engine::Ref<ZQCCBNode>> m_houses; // the key is the building's id
};

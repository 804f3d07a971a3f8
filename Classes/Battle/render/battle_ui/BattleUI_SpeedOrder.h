#pragma once

#include "engine/node/node.h"

// The drawer at the screen's left edge that holds the speed order. Its handle flashes while it's shut.
class BattleUI_SpeedOrder : public engine::Node {
public:
    static BattleUI_SpeedOrder* create() { return engine::make<BattleUI_SpeedOrder>(); }
    bool init() override;

    int getBtnW() const { return m_buttonWidth; } // half the handle's width
    void addColumn(engine::Node* column) { m_drawer->addChild(column, 0); }
    void onShowSpeedList(); // slides it open, or shut

private:
    // Its children, and their children
    engine::Node* m_drawer = nullptr;
    engine::Node* m_flash = nullptr;
    int m_buttonWidth = 0;
};

#pragma once

#include "engine/node/node.h"

// A drawer at the left edge of the screen, which holds the turn order: the portraits of the actors, in the order in
// which they act. Its handle flashes while the drawer is shut.
class BattleUI_SpeedOrder : public engine::Node {
public:
    static BattleUI_SpeedOrder* create() { return engine::make<BattleUI_SpeedOrder>(); }
    bool init() override;

    int getBtnW() const { return m_buttonWidth; } // half the handle's width
    void addColumn(engine::Node* column) { m_drawer->addChild(column, 0); }
    void onShowSpeedList(); // slides the drawer open or shut

private:
    // Owned by the scene graph, as children and grandchildren of this node.
    engine::Node* m_drawer = nullptr;
    engine::Node* m_flash = nullptr;
    int m_buttonWidth = 0;
};

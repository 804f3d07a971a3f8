#pragma once

#include "engine/node/node.h"

class ZQCCBNode;

// An actor's small portrait in the turn order, framed in the colour of the actor's side.
class BattleHead : public engine::Node {
public:
    static constexpr int kUsualWidth = 46;

    static BattleHead* create(int slot, int id) { return engine::make<BattleHead>(slot, id); }
    using Node::init;
    bool init(int slot, int id);

    int getSlot() const { return m_slot; }
    int getHeadW() const;
    bool IsAlive() const { return m_alive; }

    void setHeadSelectedState(bool selected); // `selected`: whether it's this actor's turn
    void RunRejustPos(engine::Point position);
    // If the player sees the portraits (`watched`), this portrait drifts off and fades. Otherwise it's removed at once.
    void RunDieAction(bool watched, const engine::Callback<void()>& gone);

private:
    ZQCCBNode* m_scene = nullptr;
    int m_slot = 0;
    bool m_alive = true;
};

// The background of the portraits. `rect.origin` is the middle of the rectangle here, not a corner.
class BattleHeadBorder : public engine::Node {
public:
    static BattleHeadBorder* create(const engine::Rect& rect) { return engine::make<BattleHeadBorder>(rect); }
    using Node::init;
    bool init(const engine::Rect& rect);

    void runResize(const engine::Rect& rect);

private:
    engine::Node* m_background = nullptr;
    engine::Rect m_rect; // the rectangle that was last requested
};

#pragma once

#include "Framework/SceneOwner.h"

class ResultDropItem;

// The three panels of the result dialog, from top to bottom. Their data comes from the ResultManager.

// The grade of the victory and its stars.
class BattleResultTitle : public SceneOwner<engine::Node> {
public:
    bool init() override;
};

// What the player and the generals have gained. Its numbers begin to count up as soon as it's on stage.
class BattleResultInfoGenPanel : public SceneOwner<engine::Node> {
public:
    using Node::init;
    bool init(const engine::Callback<void()>& completed);

private:
    void updatePlyLevel();
    void showGains();
    void showGenerals();
};

// Up to four drops, which fall into place one after the other.
class BattleResultItemPanel : public SceneOwner<engine::Node> {
public:
    bool init() override { return loadScene("publish/Common/UI/jianglikuang.ccbi"); }
    void showItems(const engine::Callback<void()>& landed, const engine::Callback<void()>& completed);

private:
    void onItemShowComplete();
    void enableItemBtns();

    std::vector<ResultDropItem*> m_drops; // children of the panel's holder nodes
};

#pragma once

#include "Framework/SceneOwner.h"

class ResultDropItem;

// The three panels of the result dialog, from top to bottom. Each shows what the ResultManager holds.

// The grade and its stars.
class BattleResultTitle : public SceneOwner<engine::Node> {
public:
    bool init() override;
};

// What the player and the generals have gained. It begins to count as soon as it's on stage.
class BattleResultInfoGenPanel : public SceneOwner<engine::Node> {
public:
    using Node::init;
    bool init(const engine::Callback<void()>& completed);

private:
    void updatePlyLevel();
    void showGains();
    void showGenerals();
};

// Up to four drops, which fall into their places one after the other.
class BattleResultItemPanel : public SceneOwner<engine::Node> {
public:
    bool init() override { return loadScene("publish/Common/UI/jianglikuang.ccbi"); }
    void showItems(const engine::Callback<void()>& landed, const engine::Callback<void()>& completed);

private:
    void onItemShowComplete();
    void enableItemBtns();

    std::vector<ResultDropItem*> m_drops; // placed in the panel's holders
};

#pragma once

#include "engine/node/node.h"

#include <string>

struct BATTLE_BOSS_CARD {
    engine::Point position;
    std::string file;
    float scale = 1;
};

// A large picture that breathes above its own shadow.
class BattleBossCard : public engine::Node {
public:
    static BattleBossCard* create(const BATTLE_BOSS_CARD& init) { return engine::make<BattleBossCard>(init); }
    using Node::init;
    bool init(const BATTLE_BOSS_CARD& init); // false without the picture

    void setBreath(bool breathe);
    void showCard(bool show, float duration); // fades the picture in or out

private:
    engine::Node* m_holder = nullptr;
    engine::Node* m_picture = nullptr;
    engine::Node* m_shadow = nullptr;
};

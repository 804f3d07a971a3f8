#pragma once

#include "Battle/render/BattleProgressBar.h"

namespace engine {
class Texture;
}
class CardSprite;
class ZQCCBNode;

inline constexpr engine::Color kOutlineBlue { 36, 120, 163 };

struct BATTLE_CARD_INIT {
    engine::Point position = {}; // of its feet, from the field's middle: an actor's position - kGameMiddle
    std::string bodyFile = {}; // a file takes precedence over its texture
    std::string baseFile = {};
    engine::Texture* body = nullptr;
    engine::Texture* base = nullptr;
    engine::Texture* icon = nullptr; // on the base; may be null
    std::string crackFile = {}; // the cracked base, a scene file with the member "lie02"
    float bodyScale = 1;
    float cardScale = 1;
    float depth = 0; // a greater one stands in front
    BATTLE_PROGRESS_BAR_INIT hpBar = BATTLE_PROGRESS_BAR_INIT::health(100);
    BATTLE_PROGRESS_BAR_INIT rescueBar = BATTLE_PROGRESS_BAR_INIT::rescue(0); // kept up to date, but hidden
    bool visible = true; // at first, and after `reset`
    bool mirror = false;
    bool stroke = false; // build its blue outline
};

// Stands in for an actor in the openings and the joint attack: a body that can lean, its base and its bars. It fades
// as one picture, and takes no tint. Nothing in the game uses getStrokeNode.
class BattleCard : public engine::Node {
public:
    static BattleCard* create(const BATTLE_CARD_INIT& init) { return engine::make<BattleCard>(init); } // or null
    using Node::init;
    bool init(const BATTLE_CARD_INIT& init);
    void goHome(); // restores its original place, depth and scale
    void setDepth(float depth) { setZOrder(int(depth + 100)); } // effects among the cards lie at z 100
    void reset(); // back to its place and its colours, but to scale 1
    void stopShow(); // ends its actions and removes the effects on it

    CardSprite* getBody() const { return m_body; }
    engine::Sprite* getBottom() const; // the base for effects to stand on: the cracked one at low health. Never null
    BattleProgressBar* getHPBar() const { return m_hpBar; }
    BattleProgressBar* getPTBar() const { return m_ptBar; }
    float getScaleValue() const { return m_scaleValue; } // the scale that it was made with
    int getActorPos() const { return m_actorPos; }
    void setActorPos(int slot) { m_actorPos = slot; }

    void showBottomLie(bool show); // the cracked base
    void setGray(bool gray);

    // The blue outline. `build` adds one to a card that has none. It's drawn when it's first shown.
    void setStroke(bool visible, bool build);
    void removeStroke();
    engine::Node* getStrokeNode() const { return m_strokeNode; }

    void setOpacity(int opacity) override;
    void setColor(engine::Color) override { }

private:
    void layOut(float cardScale);
    void addCrack(const std::string& file);
    void drawStroke();

    engine::Point m_home;
    float m_homeDepth = 0;
    float m_bodyScale = 1;
    float m_scaleValue = 1;
    bool m_visibleAtHome = true;
    bool m_strokeUndrawn = false;
    int m_actorPos = -1;

    engine::Node* m_container = nullptr;
    CardSprite* m_body = nullptr;
    engine::Sprite* m_base = nullptr;
    engine::Sprite* m_icon = nullptr;
    ZQCCBNode* m_lieNode = nullptr;
    engine::Sprite* m_lieSprite = nullptr;
    BattleProgressBar* m_hpBar = nullptr;
    BattleProgressBar* m_ptBar = nullptr;
    engine::Node* m_strokeNode = nullptr;
};

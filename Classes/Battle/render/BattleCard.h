#pragma once

#include "Battle/render/BattleProgressBar.h"

namespace engine {
class Texture;
}
class CardSprite;
class ZQCCBNode;

inline constexpr engine::Color kOutlineBlue { 36, 120, 163 };

struct BATTLE_CARD_INIT {
    engine::Point position = {}; // where the card's feet stand, relative to the middle of the field
    std::string bodyFile = {}; // bodyFile and baseFile are used instead of the textures, if they are set
    std::string baseFile = {};
    engine::Texture* body = nullptr;
    engine::Texture* base = nullptr;
    engine::Texture* icon = nullptr; // shown on the base; may be null
    std::string crackFile = {}; // the cracked base, a scene file with the member "lie02"
    float bodyScale = 1;
    float cardScale = 1;
    float depth = 0; // cards with a greater depth are in front
    BATTLE_PROGRESS_BAR_INIT hpBar = BATTLE_PROGRESS_BAR_INIT::health(100);
    // Every card has a rescue bar, but never shows it.
    BATTLE_PROGRESS_BAR_INIT rescueBar = BATTLE_PROGRESS_BAR_INIT::rescue(0);
    bool visible = true; // whether the card is visible at first, and after `reset`
    bool mirror = false;
    bool stroke = false; // whether to build the blue outline
};

// The render card, which replaces an actor's own card in the battle's opening and in joint attacks. It has a body that
// can lean, a base and bars. It can fade as a whole, but it can't be tinted.
class BattleCard : public engine::Node {
public:
    // Null if a picture is missing.
    static BattleCard* create(const BATTLE_CARD_INIT& init) { return engine::make<BattleCard>(init); }
    using Node::init;
    bool init(const BATTLE_CARD_INIT& init);
    void goHome(); // restores the card's original position, depth and scale
    // Effects on the field have z 100. So a card with a depth below 0 is drawn behind them, and one above 0 in front.
    void setDepth(float depth) { setZOrder(int(depth + 100)); }
    void reset(); // restores the card's position and colours, but sets its scale to 1
    void stopShow(); // ends the card's actions and removes the effects on the card

    CardSprite* getBody() const { return m_body; }
    engine::Sprite* getBottom() const; // the base or, at low health, the cracked base; never null
    BattleProgressBar* getHPBar() const { return m_hpBar; }
    BattleProgressBar* getPTBar() const { return m_ptBar; }
    float getScaleValue() const { return m_scaleValue; } // the scale that the card was created with
    int getActorPos() const { return m_actorPos; }
    void setActorPos(int slot) { m_actorPos = slot; }

    void showBottomLie(bool show); // shows or hides the cracked base
    void setGray(bool gray);

    // Shows or hides the card's blue outline. If the card has no outline yet, `build` decides whether it gets one.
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

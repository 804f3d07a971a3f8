#pragma once

#include "Battle/render/BattleScript.h"
#include "Extensions/ZQPlistManager.h"
#include "Framework/ZQView.h"

#include <memory>
#include <span>

namespace CProto {
struct DropItem;
}
namespace engine {
class Sprite;
}
class BattleAction;
class BattleCard;
class BattleUI;
class ZQCCBNode;
struct BATTLE_CARD_INIT;

// The scene of a battle: its layers, the cards that stand in for the actors in openings and joint attacks, and the
// queue of those shows. The field is 640 x 960 on every device, and is shaken and zoomed about its middle.
//
//     shake root > move root > scale root
//         background, with the drops on it; its blurred copy
//         back card root      (0, 0) is the field's lower left corner
//         card root           the same origin; holds the actors' nodes
//         card root "Ext"     (0, 0) is the field's middle; the cards
//         front card root     the corner again
//         HUD
//     overlays
class BattleScene : public ZQView {
public: // nothing in the game uses getBG
    BattleScene();
    ~BattleScene() override; // resets the movie, if it plays here
    bool init() override; // hidden, until an opening shows it

    void initBG(int stageId); // also starts the stage's music. Does nothing if there's a background already
    void addBattleUI(); // shows the HUD and starts its entrance

    void play(); // the queue runs from its start
    void stop();
    void skip(); // ends the current show and drops the queued ones; resets the camera and hides the cards
    void battleReset();
    void battleClear(); // removes everything but background and HUD, and hides the scene

    ScriptTicket addScript(BattleScript script); // kNoScript for one without an action
    bool isFinished(ScriptTicket script) const; // true also if it isn't queued
    void clearActionsScripts();

    BattleCard* addCard(const BATTLE_CARD_INIT& init); // null without its pictures
    BattleCard* getCard(int index) const; // or null
    int getCardIndex(const BattleCard* card) const; // or -1
    void resetCards();
    void showAllActors() { showCards(true); } // the cards, not the actors' own nodes
    void hideAllActors() { showCards(false); }
    void removeAllStrokes();

    // Positions are in the card root's space.
    void dropItems(std::span<const CProto::DropItem> items, engine::Point origin); // scattered around it
    void dropItem(const CProto::DropItem& item, engine::Point from, engine::Point to);
    void clearDrop(); // fades out the drops that still lie on the field

    // Adds a node above the field that isn't shaken with it. `skip` and `battleClear` remove it at the latest.
    void addOverlay(engine::Node* node, int z = 0);

    // Only the background and its copy may be null.
    engine::Node* getShakeRoot() const { return m_shakeRoot; }
    engine::Node* getMoveRoot() const { return m_moveRoot; }
    engine::Node* getScaleRoot() const { return m_scaleRoot; }
    ZQCCBNode* getBG() const { return m_bg; }
    engine::Sprite* getBlurBG() const { return m_blurBG; }
    engine::Node* getCardRootBack() const { return m_cardRootBack; }
    engine::Node* getCardRoot() const { return m_cardRoot; }
    engine::Node* getCardRootExt() const { return m_cardRootExt; }
    engine::Node* getCardRootFront() const { return m_cardRootFront; }
    BattleUI* getUI() const { return m_ui; } // null when its scene file is missing

    void onExit() override; // resets the play speed and ends the playback
    bool ccTouchBegan(engine::Touch*) override { return false; }
    engine::Point getTickerPosition() const override;

private:
    struct Show {
        BattleScript script;
        std::unique_ptr<BattleAction> action;
    };

    engine::Node* addCornerLayer(int z);
    void initGameUI();
    void initBlurBG();
    void battleLogic(float dt);
    void rewind();
    void endShows();
    void showCards(bool show);

    LoadedSheets m_sheets;
    engine::Node* m_shakeRoot = nullptr;
    engine::Node* m_moveRoot = nullptr;
    engine::Node* m_scaleRoot = nullptr;
    engine::Node* m_cardRootBack = nullptr;
    engine::Node* m_cardRoot = nullptr;
    engine::Node* m_cardRootExt = nullptr;
    engine::Node* m_cardRootFront = nullptr;
    engine::Node* m_uiRoot = nullptr;
    engine::Node* m_overlayRoot = nullptr;
    engine::Node* m_dropLayer = nullptr;
    ZQCCBNode* m_bg = nullptr;
    engine::Sprite* m_blurBG = nullptr;
    BattleUI* m_ui = nullptr;
    std::vector<engine::Ref<BattleCard>> m_cards;

    std::vector<Show> m_shows;
    ScriptTicket m_firstTicket = 1; // of m_shows[0]; tickets are never reused
    int m_currentIndex = -1;
    float m_elapsedTime = 0; // since the queue was last idle
    float m_actionEndTime = 0; // 0: idle
    bool m_firstTick = false;
};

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

// The scene of a battle. Openings and joint attacks are animations ("shows"), which wait in a queue. In a show, render
// cards replace the actors. The field is 640 x 960 on every device, and is shaken and zoomed about its middle.
//
//     shake root > move root > scale root
//         background          holds the rewards that enemies drop
//         blurred background
//         back card root      (0, 0) is the field's lower left corner
//         card root           (0, 0) is the same corner; holds the actors' nodes
//         card root "Ext"     (0, 0) is the field's middle; holds the render cards
//         front card root     (0, 0) is the lower left corner
//         HUD
//     overlays
class BattleScene : public ZQView {
public:
    BattleScene();
    ~BattleScene() override; // resets BattleMovie, unless it's already playing in another scene
    bool init() override; // the scene is hidden until an opening shows it

    void initBG(int stageId); // also starts the stage's music; does nothing if there's already a background
    void addBattleUI(); // shows the HUD and starts its entrance

    void play(); // starts the queue of shows from its beginning
    void stop();
    void skip(); // ends the current show, drops the queued ones, resets the camera and hides the cards
    void battleReset();
    void battleClear(); // removes everything but background and HUD, and hides the scene

    ScriptTicket addScript(BattleScript script); // returns kNoScript if the script has no action
    bool isFinished(ScriptTicket script) const; // also true if the script isn't in the queue
    void clearActionsScripts();

    BattleCard* addCard(const BATTLE_CARD_INIT& init); // null if a picture is missing
    BattleCard* getCard(int index) const; // null if there is none
    int getCardIndex(const BattleCard* card) const; // -1 if there is none
    void resetCards();
    void showAllActors() { showCards(true); } // shows the render cards, not the actors' own cards
    void hideAllActors() { showCards(false); }
    void removeAllStrokes();

    // Positions are relative to the card root.
    void dropItems(std::span<const CProto::DropItem> items, engine::Point origin); // scatters the items around `origin`
    void dropItem(const CProto::DropItem& item, engine::Point from, engine::Point to);
    void clearDrop(); // fades out the drops that still lie on the field

    // Adds a node above the field. When the field is shaken, the node stays still. `skip` and `battleClear` remove it.
    void addOverlay(engine::Node* node, int z = 0);

    // The roots always exist, but `getBG` and `getBlurBG` may return null.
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
    ScriptTicket m_firstTicket = 1; // the ticket of m_shows[0]; tickets are never reused
    int m_currentIndex = -1;
    float m_elapsedTime = 0; // time since the queue was last idle
    float m_actionEndTime = 0; // 0: no show is playing
    bool m_firstTick = false;
};

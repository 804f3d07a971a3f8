/*
 * Builds the nested layers of a battlefield and plays a queue of shows on them. addCard() puts in
 * the render cards, whose indices the scripts refer to, and addScript() pairs a script with its
 * action and returns a ticket. Once play() has scheduled battleLogic(), each tick advances a
 * single clock, and when the current show's time is up, the next action starts on the scene.
 * isFinished() compares a ticket with the place in the queue. Ending early goes through
 * endShows(), which has to run while the actions and cards still exist.
 */
#include "Battle/render/BattleScene.h"

#include "Base/AudioManager.h"
#include "Base/GameSize.h"
#include "Battle/BattleMovie.h"
#include "Battle/render/battle_ui/BattleDrop.h"
#include "Battle/render/battle_ui/BattleUI.h"
#include "Battle/render/BattleAction.h"
#include "Battle/render/BattleCard.h"
#include "Battle/render/effects/RenderTextureStroke.h"
#include "engine/action/actions.h"
#include "engine/base/random.h"
#include "engine/draw/sprite.h"
#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQSoundNode.h"
#include "Model/stage.pb.h"
#include "ModelManager/campaign/PveManager.h"
#include "network/protocol/SharedRecords.h"

#include <algorithm>

using namespace engine;

namespace {

enum FieldLayer { kBackgroundZ = -10, kBlurZ = 2, kBackZ, kActorsZ, kCardsZ, kFrontZ, kHudZ };
constexpr int kOverlaysZ = 100; // drawn behind the border that ViewRegistry::addBorder adds to each screen

Node* addLayer(Node* parent, int z = 0)
{
    auto* layer = Node::create();
    parent->addChild(layer, z);
    return layer;
}

}

BattleScene::BattleScene()
    : m_sheets { "publish/Game/UI/zdn_xt.plist", "publish/Game/go/kaichang_01.plist", "publish/Game/heji_01.plist",
        "publish/Game/UI/zdn_buff.plist", "publish/Game/font_game.plist" }
{
}

BattleScene::~BattleScene()
{
    if (m_ui)
        m_ui->destroyRes();
    // A scene is destroyed one frame after the game has left it. By then, BattleMovie may already be playing in the
    // next battle's scene, and must not be reset.
    auto* movie = BattleMovie::Instance();
    // The early return leaves the time scale alone too, since it now belongs to the other scene. A
    // movie without a scene is still reset.
    if (movie->getScene() && movie->getScene() != this)
        return;
    movie->reset(false);
    // Needed because onExit isn't called for a scene that is left before its first frame.
    Scheduler::get().setTimeScale(1);
}

bool BattleScene::init()
{
    if (!ZQView::init())
        return false;
    setVisible(false);
    // Shake, move and scale have a node each, so a shake and a camera move can run at the same
    // time without overwriting each other's position.
    m_shakeRoot = addLayer(this);
    m_shakeRoot->setPosition(kGameMiddle);
    m_moveRoot = addLayer(m_shakeRoot);
    m_scaleRoot = addLayer(m_moveRoot);
    m_cardRootBack = addCornerLayer(kBackZ);
    m_cardRoot = addCornerLayer(kActorsZ);
    m_cardRootExt = addLayer(m_scaleRoot, kCardsZ);
    m_cardRootFront = addCornerLayer(kFrontZ);
    m_uiRoot = addCornerLayer(kHudZ);
    m_overlayRoot = addLayer(this, kOverlaysZ);
    initGameUI();
    setTouchEnabled(true);
    return true;
}

// The offset cancels the shake root's kGameMiddle, so at rest (0, 0) in the layer is the scene's
// own corner, while zooming still works about the middle. The offset sits on an outer node, and
// the returned inner one rests at (0, 0).
Node* BattleScene::addCornerLayer(int z)
{
    auto* corner = addLayer(m_scaleRoot, z);
    corner->setPosition(-kGameMiddle);
    return addLayer(corner);
}

void BattleScene::initGameUI()
{
    m_ui = BattleUI::create();
    if (!m_ui)
        return;
    m_ui->setVisible(false);
    m_uiRoot->addChild(m_ui);
}

void BattleScene::addBattleUI()
{
    if (!m_ui)
        return;
    m_ui->setVisible(true);
    m_ui->playStarter();
}

void BattleScene::addOverlay(Node* node, int z)
{
    m_overlayRoot->addChild(node, z);
}

void BattleScene::onExit()
{
    Scheduler::get().setTimeScale(1);
    ZQView::onExit();
    // The reset also cancels delayed calls. They would need the scene's sprite sheets, which are released now.
    if (auto* movie = BattleMovie::Instance(); movie->getScene() == this) {
        movie->reset(false);
        movie->setInBattle(false); // a link may have led out of the battle
    }
}

Point BattleScene::getTickerPosition() const
{
    return ZQView::getTickerPosition() - Point { 0, 80 };
}

void BattleScene::initBG(int stageId)
{
    auto* stage = stageId >= 0 && !m_bg ? PveManager::Instance()->getStageById(stageId) : nullptr;
    if (!stage)
        return;
    log("stage path: %d %s", stageId, stage->backgrd_id());
    m_bg = ZQCCBNode::create(stage->backgrd_id());
    if (!m_bg) {
        log("stage table error !!");
        m_bg = ZQCCBNode::create("publish/Scene/morlakvin_texiao.ccbi");
    }
    // If the substitute is missing as well, there's no drop layer, and dropItem() then shows
    // nothing. The music starts all the same.
    if (m_bg) {
        m_bg->setAnchorPoint({ 0, 0 });
        m_bg->setPosition(-kGameMiddle);
        m_scaleRoot->addChild(m_bg, kBackgroundZ);
        // The background's corner lies on the field's lower left corner, so drops use the same
        // coordinates as the card root. They are also zoomed and moved with the background.
        m_dropLayer = addLayer(m_bg, 10);
        initBlurBG();
    }
    if (stage->has_music())
        AudioManager::Instance()->PlayMusic(stage->music(), true);
}

void BattleScene::initBlurBG()
{
    auto* picture = m_bg->optionalMember<Sprite>("battle_background");
    m_blurBG = picture ? RenderTextureStroke::createBlur(picture) : nullptr;
    if (!m_blurBG)
        return;
    m_blurBG->setScaleX(2);
    m_blurBG->setVisible(false);
    m_scaleRoot->addChild(m_blurBG, kBlurZ);
}

void BattleScene::play()
{
    battleReset();
    schedule(&BattleScene::battleLogic);
    m_firstTick = true;
}

// Only halts the queue: actions already running on nodes go on. A later play() doesn't resume but
// rewinds to the first show.
void BattleScene::stop()
{
    unschedule(&BattleScene::battleLogic);
    m_firstTick = false;
}

ScriptTicket BattleScene::addScript(BattleScript script)
{
    auto action = BattleActionLibrary::getAction(script.actionId);
    // Nothing has been queued yet, so a script without an action uses up no ticket.
    if (!action)
        return kNoScript;
    m_shows.push_back({ std::move(script), std::move(action) });
    if (m_actionEndTime == 0)
        m_elapsedTime = 0;
    // With m_firstTicket at 1, the third script in the queue gets 1 + 3 - 1 = 3.
    return m_firstTicket + ScriptTicket(m_shows.size() - 1);
}

void BattleScene::battleLogic(float dt)
{
    // The first frame counts as 33 ms, because its `dt` includes the time for loading the battle.
    m_elapsedTime += std::exchange(m_firstTick, false) ? 0.033f : dt;
    if (m_elapsedTime < m_actionEndTime)
        return;
    if (m_currentIndex + 1 < std::ssize(m_shows)) {
        auto& [script, action] = m_shows[size_t(++m_currentIndex)];
        // End times add up on one clock: shows of 1 s and 2 s end at 1 and 3. If a frame comes
        // late, the next show is therefore not pushed back by the delay.
        m_actionEndTime += action->play(*this, script);
    } else {
        // An end time of 0 marks the queue as idle, which isFinished() needs to recognise the end
        // of the last show.
        m_elapsedTime = m_actionEndTime = 0;
    }
}

bool BattleScene::isFinished(ScriptTicket script) const
{
    // Tickets below the first belong to a queue that has been cleared. kNoScript is 0 and tickets
    // start at 1, so a script that couldn't be added counts as finished and nobody waits for it.
    if (script < m_firstTicket || script - m_firstTicket >= m_shows.size())
        return true;
    int index = int(script - m_firstTicket);
    return index < m_currentIndex || (index == m_currentIndex && m_actionEndTime == 0);
}

// Stops everything that the shows have started. Otherwise an action could call a show that has been deleted.
void BattleScene::endShows()
{
    // This reaches shows that are over and shows that haven't begun, so an action's skip() must
    // cope with both.
    for (auto& show : m_shows)
        show.action->skip();
    stopAllActions();
    // The loop runs over a copy, because removing a child changes the list. The same holds for the
    // cards below.
    for (auto& child : std::vector(getChildren()))
        if (as<ZQSoundNode>(child)) // a delayed sound that hasn't been played yet
            child->removeFromParent();
    m_overlayRoot->removeAllChildren();
    for (auto* camera : { m_shakeRoot, m_moveRoot, m_scaleRoot, m_cardRootExt }) {
        camera->stopAllActions();
        camera->setPosition(camera == m_shakeRoot ? kGameMiddle : Point {});
        camera->setRotation(0);
        camera->setScale(1);
    }
    if (m_blurBG)
        m_blurBG->setVisible(false);
    // Cards stay, since m_cards still refers to them by index. Other nodes on this layer are
    // leftovers of a show.
    for (auto& child : std::vector(m_cardRootExt->getChildren())) {
        if (auto* card = as<BattleCard>(child))
            card->stopShow();
        else
            child->removeFromParent();
    }
}

void BattleScene::clearActionsScripts()
{
    endShows();
    // Must happen before the queue is emptied. With three scripts queued from ticket 1, the next
    // ticket becomes 4, and tickets 1 to 3 count as finished from then on.
    m_firstTicket += ScriptTicket(m_shows.size());
    m_shows.clear();
    rewind();
}

void BattleScene::rewind()
{
    m_elapsedTime = m_actionEndTime = 0;
    m_currentIndex = -1;
}

void BattleScene::skip()
{
    clearActionsScripts();
    hideAllActors();
    // The opening may have been cut off before it showed the scene.
    setVisible(true);
}

// Keeps the queued scripts and their tickets, so the same shows can be played again from the
// start.
void BattleScene::battleReset()
{
    rewind();
    if (m_dropLayer)
        m_dropLayer->removeAllChildren();
    resetCards();
}

void BattleScene::battleClear()
{
    clearActionsScripts();
    // Indices start at 0 again after this. Old scripts would then point at the wrong cards, but
    // they have been dropped above.
    m_cards.clear();
    if (m_ui) {
        m_ui->resetScore();
        // The next battle begins with a close-up of an enemy, which would also enlarge the HUD.
        m_ui->setVisible(false);
    }
    for (auto* layer : { m_cardRootBack, m_cardRoot, m_cardRootExt, m_cardRootFront })
        layer->removeAllChildren();
    m_cardRootBack->setVisible(true);
    setVisible(false);
}

BattleCard* BattleScene::addCard(const BATTLE_CARD_INIT& init)
{
    auto* card = BattleCard::create(init);
    if (!card)
        return nullptr;
    m_cardRootExt->addChild(card);
    // The order of the calls decides the card's index. It stays valid until battleClear(), because
    // cards aren't removed singly.
    return m_cards.emplace_back(card);
}

BattleCard* BattleScene::getCard(int index) const
{
    return index >= 0 && index < std::ssize(m_cards) ? m_cards[size_t(index)].get() : nullptr;
}

int BattleScene::getCardIndex(const BattleCard* card) const
{
    auto found = std::ranges::find(m_cards, card, &Ref<BattleCard>::get);
    return found == m_cards.end() ? -1 : int(found - m_cards.begin());
}

void BattleScene::resetCards()
{
    for (auto& card : m_cards)
        card->reset();
}

void BattleScene::showCards(bool show)
{
    for (auto& card : m_cards)
        card->setVisible(show);
}

void BattleScene::removeAllStrokes()
{
    for (auto& card : m_cards)
        card->removeStroke();
}

void BattleScene::dropItems(std::span<const CProto::DropItem> items, Point origin)
{
    static constexpr Point kWays[] = { { 0.5f, 0.5f }, { -0.5f, 0.5f }, { 0.5f, -0.5f }, { -0.5f, -0.5f }, { 1, 0.5f },
        { -1, 0.5f }, { 0.5f, -1 }, { -1, -1 } };
    // A random start in the table, then one step per item, so up to eight items all fly different
    // ways.
    auto turn = size_t(Random::next());
    for (auto& item : items) {
        Point way = kWays[turn++ % std::size(kWays)];
        float x = origin.x + float(Random::next() % 30 - 15) + way.x * 100;
        float y = origin.y + float(Random::next() % 20 - 10) + way.y * 50 - 25;
        // Keeps drops 40 away from the sides of the 640 wide field. Without the random part, the
        // way { -1, -1 } from (100, 500) leads to x = 0, which becomes 40, and y = 500 - 50 - 25 =
        // 425.
        dropItem(item, origin, { std::clamp(x, 40.0f, 600.0f), y });
    }
}

void BattleScene::dropItem(const CProto::DropItem& item, Point from, Point to)
{
    auto* drop = m_dropLayer ? BattleDrop::create(item) : nullptr;
    if (!drop)
        return;
    m_dropLayer->addChild(drop, 10);
    drop->setPosition(from);
    drop->runAction(MoveTo::create(0.5f, to));
}

void BattleScene::clearDrop()
{
    if (!m_dropLayer)
        return;
    for (auto& child : std::vector(m_dropLayer->getChildren()))
        if (auto* drop = as<BattleDrop>(child))
            drop->onPick(false);
}

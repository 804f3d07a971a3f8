// Creates an actor's card, and keeps its values and state.
#include "Battle/BattleActor.h"

#include "Base/GameSize.h"
#include "Battle/BattleMovie.h"
#include "Battle/ReactionWord.h"
#include "Battle/render/BattleCard.h"
#include "Battle/render/BattleScene.h"
#include "engine/draw/sprite.h"
#include "engine/text/bitmap_label.h"
#include "Extensions/ZQCCBNode.h"
#include "network/protocol/SharedRecords.h"

#include <algorithm>

using namespace engine;

namespace {
// Both the card (SetMaxHp) and the render card (syncRender) compare with this value, so the two
// crack at the same health.
constexpr float kCrackedAt = 20; // the base is shown cracked at this health or below, in percent

// Sets the rectangle along with the texture, because the sprite would otherwise keep the part that
// it showed of its previous picture. If either pointer is null, the sprite stays as it is, so a
// missing picture needs no check by the caller.
void showWhole(Sprite* sprite, Texture* texture)
{
    if (!sprite || !texture)
        return;
    sprite->setTexture(texture);
    sprite->setTextureRect({ {}, texture->getContentSize() });
}

// Returns null if there is no parent or the file can't be loaded. The callers keep the result in
// members that may be null, so later code has to check them.
ZQCCBNode* addHidden(const std::string& file, Node* parent, Point position, int z)
{
    auto* node = parent ? ZQCCBNode::create(file) : nullptr;
    if (!node)
        return nullptr;
    node->setVisible(false);
    node->setPosition(position);
    parent->addChild(node, z);
    return node;
}

// Enemies in stages of the campaign have no assist general to call, so they have no gauge for it either.
bool hasRescueGauge(const BattleActor& actor)
{
    return !actor.IsEnemy() || BattleMovie::Instance()->GetBattleType() != CProto::eBattleType::stage;
}
}

BattleActor::BattleActor() = default;

bool BattleActor::init(int slot, int id)
{
    m_pos = slot;
    m_id = id;
    // Placeholders for everything that the getters return, so that these are non-null even without
    // a card. loadCard later swaps five of them for the card's own members.
    for (auto* node : { &m_root, &m_backLayer, &m_frontLayer, &m_moveNode, &m_dartLayerBack, &m_dartLayerFront,
             &m_bodyNode, &m_bottomNode, &m_buffIconNode })
        *node = Node::create();
    for (auto* sprite : { &m_body, &m_bottom, &m_icon })
        *sprite = Sprite::create();
    m_skillTitle = BitmapLabel::create();

    m_root->addChild(m_backLayer, -10);
    m_root->addChild(m_moveNode, 0);
    m_root->addChild(m_frontLayer, 10);
    // loadCard adds the card between these two layers, at 0, so darts can fly behind or in front
    // of it.
    m_moveNode->addChild(m_dartLayerBack, -1);
    m_moveNode->addChild(m_dartLayerFront, 1);
    return true;
}

BattleActor::~BattleActor()
{
    log("battle actor ~ : pos[%d] id[%d]", m_pos, m_id);
    // The guests' nodes hang below this actor's nodes, so they must go home before m_root is
    // removed. The list is emptied first, so the loop stays valid even if goHome changes m_guests.
    for (const auto& guest : std::exchange(m_guests, {}))
        if (guest)
            guest->goHome();
    goHome();
    // The last three are children of the scene's front root, not of m_root, so removing m_root
    // wouldn't take them off the field.
    for (Node* node : std::initializer_list<Node*> { m_root, m_skillEffect, m_skillBubble, m_assistPanel })
        if (node)
            node->removeFromParent();
}

void BattleActor::InitCard(const BATTLE_ACTOR_INIT& init)
{
    auto* movie = BattleMovie::Instance();
    auto* scene = movie->getScene();
    ENGINE_ASSERT(scene, "Create the battle scene before this.");
    // These values are set before the checks below, so GetPosition works even if the card can't be
    // loaded. In that case m_root is never added to the scene.
    assist_cardid = init.assist;
    m_position = BattleMovie::GetPositionByFamation(m_pos % kSlotsPerSide, !IsEnemy(), init.formation);
    m_cardScale = init.ratio * 0.8f;
    m_zOrder = init.zOrder;
    if (!scene || m_card || !loadCard())
        return;
    m_root->setPosition(m_position);
    scene->getCardRoot()->addChild(m_root, m_zOrder);

    for (auto* figure : { m_body.get(), m_card->optionalMember<Sprite>("body_zhuang") }) {
        showWhole(figure, movie->getGeneralModel(init.model));
        if (figure)
            figure->setFlipX(init.mirror);
    }
    buildBase(init);

    auto* front = scene->getCardRootFront();
    const auto body = m_body->getContentSize();
    // A quarter of the body's width to the right of the slot and three quarters of its height up:
    // for a body of 200 by 240, that is (50, 180) from m_position. The position is in field
    // coordinates, because the effects below aren't children of m_root.
    const Point shoulder = m_position + Point { body.width / 4, body.height * 3 / 4 };
    m_skillEffect = addHidden("publish/Game/sjineng_t_han.ccbi", front, titlePlace(shoulder, kSkillLabelWidth), 100);
    m_skillBubble =
        addHidden("publish/Game/qipao.ccbi", front, titlePlace(shoulder + Point { 0, 40 }, kSkillLabelWidth), 200);
    // Without an assist general, the assist nodes stay null.
    if (assist_cardid >= 0)
        buildAssist(*front);
}

bool BattleActor::loadCard()
{
    auto* card = ZQCCBNode::create("publish/Card/card_dh_01.ccbi");
    if (!card)
        return false;
    // Replaces a placeholder only if the card has a member of that name and type, so the node
    // never becomes null.
    auto take = [&]<class T>(Ref<T>& node, const char* name) {
        if (auto* member = card->member<T>(name))
            node = member;
    };
    take(m_bodyNode, "bodyNode");
    take(m_body, "body");
    take(m_bottomNode, "bottomNode");
    take(m_bottom, "bottom");
    take(m_skillTitle, "skillTitle");
    m_card = card;
    // Only the card is scaled. Words and darts are in sibling layers and keep their size.
    m_card->setScale(m_cardScale);
    m_moveNode->addChild(m_card, 0);
    // Needs m_card, so it comes after the assignment.
    playTimeline("zhanli");
    return true;
}

void BattleActor::buildBase(const BATTLE_ACTOR_INIT& init)
{
    m_bottom->setAnchorPoint({ 0.5f, 0.5f });
    m_bottom->setScale(1);
    showWhole(m_bottom, BattleMovie::Instance()->getGeneralBottom(init.bottom));

    m_lieNode = addHidden(init.crackFile, m_bottomNode, {}, 0);
    auto* icon = init.icon.empty() ? nullptr : TextureCache::load(init.icon);
    if (m_lieNode) {
        // The cracked base covers for m_bottom and m_icon, which showDizuoLie hides, so it gets
        // the same base picture and, below, the same icon.
        showWhole(m_lieNode->optionalMember<Sprite>("lie00"), m_bottom->getTexture());
        // Crack pictures are replaced as a pair. If one path is empty, both keep what the scene
        // file shows.
        if (!init.crack1.empty() && !init.crack2.empty()) {
            m_lieNode->setSprite("lie01", init.crack1);
            m_lieNode->setSprite("lie02", init.crack2);
        }
        showWhole(m_lieNode->optionalMember<Sprite>("sprite_icon"), icon);
    }
    showWhole(m_icon, icon);
    m_icon->setPosition(0, -15);
    m_bottomNode->addChild(m_icon, 0);

    m_hpBar = BattleProgressBar::create(BATTLE_PROGRESS_BAR_INIT::health(100));
    m_hpBar->setPosition(0, -40);
    m_bottomNode->addChild(m_hpBar, 100);
    m_ptBar = BattleProgressBar::create(BATTLE_PROGRESS_BAR_INIT::rescue(0));
    m_ptBar->setPosition(0, -48);
    // The gauge is created even when it stays hidden, so UpdateRescueBar can set it without
    // knowing who has one.
    m_showsRescue = assist_cardid != -1 && hasRescueGauge(*this);
    m_ptBar->setVisible(m_showsRescue);
    m_bottomNode->addChild(m_ptBar, 100);
    m_bottomNode->addChild(m_buffIconNode, 110);
    showCard(true);
}

void BattleActor::buildAssist(Node& front)
{
    m_rescueFlash = addHidden("publish/Game/UI/zdn_yh_flash.ccbi", m_bottomNode, { 0, -50 }, 200);
    m_rescueBoon = addHidden("publish/Game/UI/zdn_yh_boon.ccbi", m_bottomNode, { 0, -50 }, 300);
    auto middleOf = [](const Node& node) {
        return Point { node.getContentSize().width / 2, node.getContentSize().height / 2 };
    };
    // Children are placed from the parent's corner, so half the content size is its middle. For a
    // panel of 640 by 200, that is (320, 100), and the bubble below lands at (480, 340).
    m_assistCallEffect = addHidden("publish/Game/yuanhu_t_han.ccbi", m_bodyNode, middleOf(*m_bodyNode), 0);
    if (m_assistCallEffect)
        m_assistCallEffect->setScale(2);
    m_assistPanel = addHidden("publish/Game/yuanhu_01.ccbi", &front, { 0, IsEnemy() ? 360.0f : 0 }, 0);
    if (m_assistPanel)
        m_assistBubble =
            addHidden("publish/Game/qipao.ccbi", m_assistPanel, middleOf(*m_assistPanel) + Point { 160, 240 }, 0);
}

void BattleActor::showCard(bool show)
{
    m_bodyNode->setVisible(show);
    m_bottomNode->setVisible(show);
}

// Sets values only. The bars and the base keep their look until SetMaxHp or UpdateRescueBar runs.
void BattleActor::SetAttributes(float hp, float rescue)
{
    m_hp = m_maxHp = hp;
    m_rescue = rescue;
}

void BattleActor::SetHp(float hp)
{
    m_hp = std::max(hp, 0.0f);
}

void BattleActor::SetMaxHp(float percent, bool sync)
{
    log("[SET MAX HP]: %f %d", percent, m_pos);
    m_maxHp = std::max(percent, 0.0f);
    if (m_hpBar) {
        m_hpBar->setPercent(m_maxHp);
        // With 18, the base cracks; a later heal to 35 makes it whole again.
        showDizuoLie(m_maxHp <= kCrackedAt);
    }
    if (sync)
        syncRender(true);
}

// Does nothing while the actor is dying. The base must stay hidden then, even if the actor's health changes once more.
void BattleActor::showDizuoLie(bool cracked)
{
    // The last condition keeps further hits from restarting the crack timeline: after 18, a drop
    // to 12 changes nothing here.
    if (m_life != Life::kAlive || !m_lieNode || (cracked && m_lieShown))
        return;
    m_lieShown = cracked;
    m_bottom->setVisible(!cracked);
    m_icon->setVisible(!cracked);
    m_lieNode->setVisible(cracked);
    if (cracked)
        m_lieNode->runAnimationByName("Default Timeline");
}

void BattleActor::SetRescue(float percent, float delay)
{
    if (!hasRescueGauge(*this))
        return;
    // The value changes at once and only the gauge waits. UpdateRescueBar reads m_rescue when it
    // runs, so if several calls are pending, each shows the newest value.
    m_rescue = percent;
    after(delay, &BattleActor::UpdateRescueBar);
}

void BattleActor::UpdateRescueBar()
{
    log("BattleActor::UpdateRescueBar [SET PT= %f]", m_rescue);
    if (m_ptBar)
        m_ptBar->setPercent(m_rescue);
    // Only exactly 100 starts the flash; a change to another value hides it.
    if (m_rescue == 100)
        playRescueFlash();
    else if (m_rescueFlash)
        m_rescueFlash->setVisible(false);
    syncRender(true);
}

// Creates the render card if there is none, then brings it up to date. `stroke` matters only on
// creation.
void BattleActor::syncRender(bool stroke)
{
    auto* scene = BattleMovie::Instance()->getScene();
    if (!scene)
        return log("BattleActor Error: scene null when sync render...");
    if (!m_card)
        return;
    if (!m_renderCard) {
        log("BATTLEACTOR POS[%d] X[%f] Y[%f]", m_pos, m_position.x, m_position.y);
        // Copies the pictures that the card shows now, so InitCard must have run. Positions here
        // count from the middle of the game area, hence the subtraction. A m_maxHp of 0 gives an
        // empty bar instead of a division by zero.
        m_renderCard = scene->addCard({
            .position = m_position - kGameMiddle,
            .body = m_body->getTexture(),
            .base = m_bottom->getTexture(),
            .icon = m_icon->getTexture(),
            .crackFile = BATTLE_ACTOR_INIT {}.crackFile,
            .cardScale = m_cardScale,
            .depth = float(m_zOrder),
            .hpBar = BATTLE_PROGRESS_BAR_INIT::health(m_maxHp > 0 ? m_hp / m_maxHp * 100 : 0),
            .mirror = m_body->isFlipX(),
            .stroke = stroke,
        });
        if (!m_renderCard)
            return log("BattleActor Error: add card");
        m_renderCard->setActorPos(m_pos);
    }
    m_renderCard->getHPBar()->setPercent(m_maxHp);
    m_renderCard->showBottomLie(m_maxHp <= kCrackedAt);
    m_renderCard->getPTBar()->setPercent(m_rescue);
}

int BattleActor::getRenderCardIndex() const
{
    auto* scene = BattleMovie::Instance()->getScene();
    if (scene && m_renderCard)
        return scene->getCardIndex(m_renderCard);
    logText(scene ? "battle actor error: m_renderCard null"
                  : "BattleActor Error: scene null when get render card index...");
    return -1;
}

// Only stores the values; health, gauge and state don't change here.
void BattleActor::setBackToLife(int health, int rescue)
{
    log("set back to life : %d %d", health, rescue);
    m_reviveHp = health;
    m_reviveRescue = rescue;
    m_backToLife = true;
}

void BattleActor::busyFor(float seconds)
{
    // The state changes now, but its end depends on the delayed call. After stopAllActions that
    // call is gone, and the actor stays busy until something else sets its state.
    m_state = kBusy;
    after(seconds, &BattleActor::DoEnd);
}

void BattleActor::DoEnd()
{
    if (m_host)
        goHome();
    // Checked before settle, which starts the death: the pet's animation changes only if this very
    // move ends the actor's life by blowing itself up.
    if (m_life == Life::kAlive && m_willDie && m_expose && m_playPet)
        BattleMovie::Instance()->setPetAnim(m_pos, false);
    settle();
}

// Ends a reaction in place. Unlike DoEnd, it neither sends the actor home nor touches the pet.
void BattleActor::DoActionEnd()
{
    m_dodge = false;
    settle();
}

// Ends a move. Moves can overlap: if the actor is already dying or dead, the end of another move mustn't change that.
void BattleActor::settle()
{
    if (m_life == Life::kAlive && m_willDie)
        return Die();
    // A dying actor stays busy, so the battle keeps waiting for it until its life is kGone.
    m_state = m_life == Life::kAlive ? kIdle : m_life == Life::kDying ? kBusy : kDead;
}

void BattleActor::stopAllActions()
{
    // Cancelling both queues means that no step of an interrupted move runs later, including its
    // DoEnd.
    m_delayedCalls.cancel();
    m_timelineEnd.cancel();
    removeFont();
    for (Node* node : std::initializer_list<Node*> { m_body, m_moveNode, m_bodyNode, m_bottomNode })
        node->stopAllActions();
}

void BattleActor::after(float seconds, void (BattleActor::*step)())
{
    m_delayedCalls.after(seconds, [this, step] { (this->*step)(); });
}

// Plays a timeline, and calls `then` at its end, unless another timeline is started before. If the card has no such
// timeline, `then` is called in the next frame.
bool BattleActor::playTimeline(const std::string& name, void (BattleActor::*then)())
{
    const bool found = m_card && m_card->runAnimationByName(name) >= 0;
    // Cancelled even without a new `then`, or the previous timeline's step would run in the middle
    // of this one. m_timelineEnd is separate from m_delayedCalls so that this leaves the timed
    // steps alone.
    m_timelineEnd.cancel();
    if (then)
        m_timelineEnd.after(found ? m_card->getAnimationManager()->length(name) : 0, [this, then] { (this->*then)(); });
    return found;
}

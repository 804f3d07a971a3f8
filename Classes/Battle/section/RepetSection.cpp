/*
 * Brings a wave onto the field and waits until its new enemies have come to rest. Prepare
 * publishes the wave's map ids, lets enter reuse or create an actor for each general, and collects
 * the newly created enemies. From the second wave on, leapIn throws these in from the sides and
 * keeps them busy meanwhile. Update polls the same list, so the section lasts as long as its
 * slowest new enemy.
 */
#include "Battle/section/RepetSection.h"

#include "Battle/BattleActor.h"
#include "Battle/BattleMovie.h"
#include "Battle/render/battle_ui/BattleUI.h"
#include "Battle/render/battle_ui/BattleUIManager.h"
#include "Battle/render/BattleScene.h"
#include "engine/action/actions.h"
#include "engine/base/log.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/Elements.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/formation/BattleMapManager.h"
#include "network/protocol/BattleRecordMessages.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr float kLeapUp = 0.23f, kLeapDown = 0.27f, kLeapSquash = 0.13f;
// The squash counts twice, since the body is pressed down and then springs back: 0.23 + 0.27 + 2 *
// 0.13 = 0.76 seconds. leapIn keeps an enemy busy for this long, so a change to the steps in
// getAction must show here too.
constexpr float kWholeLeap = kLeapUp + kLeapDown + 2 * kLeapSquash;

std::string waveElementIcon(int element) // `element` is counted from 0, as in a record; -1: none
{
    // An element that the table doesn't know gets the icon with the suffix "_j".
    auto* known = Elements::find(element + kElementPlain);
    return format("publish/Game/UI/zd_icon%s.png", known ? known->suffix : "_j");
}

}

RepetSection::RepetSection(const CProto::ProtoBattleFightInfo& wave, std::vector<BattleGeneralInfo> entering)
    : m_wave(wave.fight)
    , m_maps(Sides::of(wave.maps, -1))
    , m_elements(Sides::of(wave.elements, -1))
    , m_entering(std::move(entering))
{
}

void RepetSection::HandleForPVP()
{
    for (auto& general : m_entering)
        general.slot = mirroredSlot(general.slot);
    m_elements.mirror();
    m_maps.mirror();
}

void RepetSection::Prepare()
{
    // A replay prepares the section again, so the state that the last run left behind is reset
    // here and at m_newEnemies. The values from the record stay as they are.
    m_finished = false;
    auto* hud = BattleUIManager::Instance();
    hud->deleteDeadHead();
    hud->changeCurFightNum(m_wave);
    ownBattleMapId = m_maps.own;
    eneBattleMapId = m_maps.enemy;

    m_newEnemies.clear();
    // enter returns only actors that it has just created, so generals who stay on the field never
    // land in this list. New generals of the player are filtered out by IsEnemy.
    for (auto& general : m_entering)
        if (auto* actor = enter(general); actor && actor->IsEnemy())
            m_newEnemies.emplace_back(actor);

    auto* scene = BattleMovie::Instance()->getScene();
    if (!m_entering.empty()) {
        hud->InitView();
        if (scene)
            scene->hideAllActors();
    }
    showOnHud();
    // The first wave doesn't leap in. Its enemies are in m_newEnemies all the same, so Update
    // still waits for them.
    if (m_wave == 1)
        return;
    leapIn();
    if (scene)
        scene->clearDrop();
}

// Returns the general's actor if this function has created it, or null if the general was already on the field.
BattleActor* RepetSection::enter(const BattleGeneralInfo& general) const
{
    auto* movie = BattleMovie::Instance();
    bool own = !isEnemySlot(general.slot);
    auto* actor = movie->GetBattleActor(general.slot);
    // The general may have died in an earlier wave and be alive again. The dead actor has lost its card, so a new actor
    // is created.
    bool isRaised = actor && actor->IsDie() && general.health > 0;
    // Only the player's own general with the same id keeps the actor. An enemy always goes on to
    // the creation below, even if the slot holds an actor with the same id. Example: a dead actor
    // whose general has 500 health in this wave counts as raised and is replaced, too.
    if (actor && own && actor->getId() == general.id && !isRaised) {
        actor->SetMaxHp(general.health, true);
        actor->SetRescue(0, 0);
        actor->setAssist(general.assist);
        actor->clearBuffs();
        return nullptr;
    }
    log("repet create actor: %d %d", general.slot, general.id);
    if (general.health <= 0)
        return nullptr;
    // The last argument is true only for the player's generals in the first wave of a sneak
    // attack.
    return movie->CreateBattleActor(general, -1, m_wave == 1 && own && movie->IsSneakAttack());
}

void RepetSection::showOnHud() const
{
    auto* movie = BattleMovie::Instance();
    auto* ui = movie->getUI();
    if (!ui)
        return;
    ui->setElementTypeIcon(waveElementIcon(m_elements.own));
    ui->setLianXieVisibale(movie->GetBattleType() != CProto::eBattleType::firstFight
        && !ButtonManager::Instance()->isNeedHidden(kJointAttackFeature));
}

void RepetSection::leapIn() const
{
    float delay = 0;
    for (BattleActor* enemy : m_newEnemies) {
        if (!enemy)
            continue;
        // Slots in the first two columns of a row come from the left, the others from the right.
        bool fromLeft = enemy->getSlot() % kFormationColumns < 2;
        for (auto* node : { enemy->getBodyNode(), enemy->getBottomNode() })
            node->runAction(getAction(node, 1, fromLeft, delay));
        // The time includes the wait before the leap. Example: the third enemy starts at 0.2
        // seconds and is busy until 0.2 + 0.76 = 0.96. Without this, Update could end the section
        // while enemies are still in the air.
        enemy->busyFor(delay + kWholeLeap);
        BattleMovie::Instance()->PlaySound("shangzhendizuo", delay);
        BattleMovie::Instance()->PlaySound("shangzhenjump", delay + 0.3f);
        delay += 0.1f;
    }
}

Action* RepetSection::getAction(Node* node, float scale, bool fromLeft, float delay)
{
    if (!node)
        return nullptr;
    auto lift = [](float seconds, float height, Action* meanwhile) {
        return Spawn::create(MoveBy::create(seconds, { 0, height }), meanwhile);
    };
    auto thereAndBack = [](Action* there, Action* back) {
        return Sequence::create(EaseOut::create(there, 3), EaseIn::create(back, 4));
    };

    Point away { fromLeft ? -600.f : 600.f, 0 };
    float tilt = fromLeft ? -40 : 40;
    // The node moves away at once, not after the delay, so that it waits beside the field for its
    // turn. The slide goes back by exactly the same distance, which brings the node to its old
    // place.
    node->setPosition(node->getPosition() + away);
    auto* slide = EaseIn::create(MoveBy::create(kLeapUp + kLeapDown, { -away.x, 0 }), 2);
    // Rise and fall last 0.23 + 0.27 seconds, just as long as the slide, so both end together.
    // Heights and tilts cancel out: 300 up and down, 40 degrees there and back.
    auto* jump = thereAndBack(
        lift(kLeapUp, 300, RotateBy::create(kLeapUp, tilt)), lift(kLeapDown, -300, RotateBy::create(kLeapDown, -tilt)));
    // On landing the node sinks by 30 while it gets wider and flatter, then returns. The scale is
    // set absolutely, so the node ends with `scale`, whatever it had before.
    auto* landing = thereAndBack(lift(kLeapSquash, -30, ScaleTo::create(kLeapSquash, scale * 1.1f, scale * 0.9f)),
        lift(kLeapSquash, 30, ScaleTo::create(kLeapSquash, scale)));
    return Sequence::create(Delay::create(delay), Spawn::create(slide, jump), landing);
}

bool RepetSection::Update()
{
    // An enemy that no longer exists counts as finished. Without new enemies the list is empty,
    // and the section ends on the first tick.
    return m_finished = std::ranges::all_of(m_newEnemies, [](auto& enemy) { return !enemy || enemy->IsFinished(); });
}

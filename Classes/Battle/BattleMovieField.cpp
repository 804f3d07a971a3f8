// Manages the actors on the field, and provides functions for sections and actors.

#include "Base/AudioManager.h"
#include "Base/GameSize.h"
#include "Battle/BattleActor.h"
#include "Battle/BattleMovie.h"
#include "Battle/Figure.h"
#include "Battle/render/battle_ui/BattleUI.h"
#include "Battle/render/battle_ui/BattleUIManager.h"
#include "Battle/render/BattleScene.h"
#include "Battle/render/effects/ShakeAction.h"
#include "Battle/section/Section.h"
#include "engine/action/actions.h"
#include "engine/base/log.h"
#include "engine/draw/sprite.h"
#include "engine/draw/texture.h"
#include "engine/text/bitmap_label.h"
#include "Extensions/ZQSoundNode.h"
#include "Model/pet.pb.h"
#include "ModelManager/Elements.h"
#include "ModelManager/formation/BattleMapManager.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/Pictures.h"

#include <algorithm>
#include <cmath>

using namespace engine;

// The movie holds the scene only through a weak reference, so this turns null once the scene is
// destroyed. Test the result on each use instead of keeping the pointer.
BattleScene* BattleMovie::getScene() const
{
    return m_scene;
}

BattleUI* BattleMovie::getUI() const
{
    return m_scene ? m_scene->getUI() : nullptr;
}

// The actor goes into its slot before its card is set up, and it is returned even when the card
// can't be built. Without a scene, or when the figure lacks a model or pedestal picture, InitCard
// is skipped, but the health, the HUD head and the render sync still follow.
BattleActor* BattleMovie::CreateBattleActor(const BattleGeneralInfo& general, int mapId, bool stroke)
{
    auto [slot, health, id, assist] = general;
    if (!isSlot(slot)) {
        flaw("Actor pos error.");
        return nullptr;
    }
    // This has to come before AddBattleHead below. Removal finds the HUD head by slot number, so
    // running it later would hit the newcomer's head.
    RemoveBattleActor(slot);
    auto* actor = BattleActor::create(slot, id);
    m_actors[size_t(slot)] = actor;
    actor->SetAttributes(health, 0);

    auto figure = Figure::of(id);
    // An unknown id is only logged, and the actor is still created.
    if (!figure.known)
        flaw(id < Figure::kFirstNpc ? "Can not found general!: %d" : "Can not found npc %d", id);
    // The zOrder rises with the slot number on the viewer's side and falls with it on the enemy's,
    // where slot n gets -n.
    if (m_scene && !figure.model.empty() && !figure.bottom.empty())
        actor->InitCard({ .model = figure.model,
            .bottom = figure.bottom,
            .crack1 = figure.crack1,
            .crack2 = figure.crack2,
            .icon = figure.icon,
            .assist = assist,
            .ratio = figure.scale,
            .zOrder = isEnemySlot(slot) ? -slot : slot,
            .mirror = figure.mirror,
            .formation = mapId });
    BattleUIManager::Instance()->AddBattleHead(slot, id);
    actor->SetMaxHp(health, true);
    actor->syncRender(stroke);
    return actor;
}

BattleActor* BattleMovie::GetBattleActor(int slot) const
{
    return isSlot(slot) ? m_actors[size_t(slot)].get() : nullptr;
}

// An empty or invalid slot returns early, which leaves the HUD untouched. The actions are stopped
// while the slot still holds its reference, because clearing the slot may destroy the actor.
void BattleMovie::RemoveBattleActor(int slot)
{
    auto* actor = GetBattleActor(slot);
    if (!actor)
        return;
    actor->stopAllActions();
    m_actors[size_t(slot)] = nullptr;
    BattleUIManager::Instance()->SetHeadDie(slot);
    BattleUIManager::Instance()->deleteDeadHead();
}

void BattleMovie::ShowAllBattleActor()
{
    for (auto& actor : m_actors)
        if (actor && !actor->IsDie())
            actor->showCard(true);
}

void BattleMovie::HideAllBattleActor()
{
    for (auto& actor : m_actors)
        if (actor)
            actor->showCard(false);
}

// The wave check comes first because the field can also run out of living enemies between waves.
// Empty slots don't count as enemies, so a final wave with no enemy actors yields true.
bool BattleMovie::isAllEnemyDie() const
{
    auto* hud = BattleUIManager::Instance();
    return hud->getCurFightNum() == hud->getTotalFightNum()
        && std::ranges::none_of(m_actors, [](auto& actor) { return actor && actor->IsEnemy() && !actor->willDie(); });
}

// Formation maps contain the positions of the lower side. The upper side uses their mirror image.
Point BattleMovie::GetPositionByFamation(int position, bool ownSide, int mapId)
{
    if (mapId == -1)
        mapId = ownSide ? Section::ownBattleMapId : Section::eneBattleMapId;
    auto place = BattleMapManager::Instance()->GetPosInBattleMap(mapId, position, 1, 1);
    // Only y is mirrored; x is the same for both sides. With place.y = 100, the lower side stands
    // at 150 and the upper side at height - 350. The two always add up to height - 200, so the
    // mirror line lies at height / 2 - 100.
    return { kGameMiddle.x + place.x, ownSide ? 50 + place.y : kGameSize.height - 250 - place.y };
}

std::optional<std::array<Node*, 4>> BattleMovie::GetBattleActorNode(const BattleActor* actor) const
{
    if (!m_scene)
        return {};
    return { { m_scene->getCardRootBack(), actor ? actor->getBackLayer() : nullptr,
        actor ? actor->getFrontLayer() : nullptr, m_scene->getCardRootFront() } };
}

// Null if the side has no pet, so callers can test the row alone.
static const pet::petBase* petRow(std::optional<int> id)
{
    return id ? PetManager::Instance()->getPetInfoByID(*id) : nullptr;
}

void BattleMovie::showPets()
{
    if (auto* ui = getUI())
        for (bool upper : { false, true }) {
            // `upper` doubles as the index into the pets: false is 0, the lower side, and true is
            // 1, the upper side.
            ui->setPetVisible(upper, m_record.pets[upper].has_value());
            if (auto* pet = petRow(m_record.pets[upper]))
                ui->setPetInfo(upper, Pictures::card(pet->yuan_icon()));
        }

    // These pictures are placeholders, which setPetAnim replaces when a pet acts.
    BATTLE_ACTOR_INIT card { .model = Pictures::card("c_pelmorin"),
        .bottom = Pictures::card("dizuo_ji"),
        .crack1 = Pictures::card("dizuo_ji2"),
        .crack2 = Pictures::card("dizuo_ji2"),
        .icon = Elements::pedestalIcon(kElementFire),
        .zOrder = -1 };
    keepPicture(card.model);
    // This actor is kept apart from m_actors. Although it is created with slot 1, GetBattleActor,
    // the show and hide functions and isAllEnemyDie never see it.
    m_petActor = BattleActor::create(1, 0);
    m_petActor->InitCard(card);
    m_petActor->getRoot()->setPosition(320, 400);
    m_petActor->getRoot()->setVisible(false);
}

// Both sides share the one pet actor, so each call puts the acting pet's pictures over those of
// the pet before.
void BattleMovie::setPetAnim(int slot, bool noAnimation)
{
    bool upper = isEnemySlot(slot);
    if (auto* ui = getUI())
        ui->setPetFight(upper, !noAnimation);
    if (!m_petActor)
        return;
    if (auto* pet = petRow(m_record.pets[upper])) {
        auto show = [](Sprite* sprite, const std::string& path) {
            // With a missing sprite, an empty path or a failed load, the sprite keeps the picture
            // it had.
            if (auto* texture = sprite && !path.empty() ? TextureCache::load(path) : nullptr) {
                sprite->setTexture(texture);
                // The new picture may differ in size from the last one, so the rectangle is reset
                // to cover all of it.
                sprite->setTextureRect({ {}, texture->getContentSize() });
            }
        };
        show(m_petActor->getBody(), Pictures::card(pet->model()));
        show(m_petActor->getIcon(), Elements::pedestalIcon(pet->element()));
        show(m_petActor->getBottom(), Pictures::pedestal(pet->class_()));
        if (auto* title = m_petActor->getSkillTitle()) {
            title->setFontFile("publish/font/font_jineng_04.fnt");
            // Dereferencing the id is valid here because petRow returns a row only when the id is
            // set.
            title->setString(PetManager::Instance()->getPetDefSkillName(*m_record.pets[upper]));
        }
    }
    if (!noAnimation)
        m_petActor->runPetAnim(0.8f);
}

void BattleMovie::shock(float seconds)
{
    constexpr float kOneShake = 0.2f;
    if (!m_scene)
        return;
    // The number of shakes is rounded down: 0.5 seconds gives 2.5, so 2 shakes, and less than 0.2
    // seconds gives 0.
    auto* shakes = quake(ShakeAction::create(kOneShake, 4, 0, 1, true), int(seconds / kOneShake));
    m_scene->getShakeRoot()->runAction(Sequence::create(shakes, Call::create([this] { ShockCallback(); })));
}

// Also runs as the last step of the sequence in shock. It sets fixed values, so calling it when
// nothing was shaken does no harm.
void BattleMovie::ShockCallback()
{
    if (!m_scene)
        return;
    m_scene->getShakeRoot()->setRotation(0);
    m_scene->getShakeRoot()->setScale(1);
}

void BattleMovie::PlaySound(const std::string& name, float delay)
{
    // A delay of practically zero plays at once and needs no scene. A delayed sound is attached to
    // the scene, so without one it is dropped.
    if (std::abs(delay) < 0.0001f)
        AudioManager::Instance()->PlayEffect(name);
    else if (m_scene)
        ZQSoundNode::PlaySoundDelay(m_scene, name, delay);
}

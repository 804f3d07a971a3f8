/*
 * Plays the opening of a battle as scripts for the scene's render cards. Prepare hides the actors,
 * shows the cards and queues what scripts() builds from the actors on the field. Update polls the
 * ticket of the last script, and DoEnd brings the actors back. Without a scene nothing is played,
 * and Update reports the section as finished.
 */
#include "Battle/section/OpenAnimationSection.h"

#include "Battle/BattleActor.h"
#include "Battle/BattleMovie.h"
#include "Battle/render/BattleScene.h"
#include "engine/base/log.h"
#include "engine/draw/texture.h"
#include "ModelManager/formation/BattleMapManager.h"

#include <algorithm>

static BattleScene* sceneOfOpening()
{
    auto* scene = BattleMovie::Instance()->getScene();
    if (!scene)
        engine::log("Open Animation Section Error: scene null...");
    return scene;
}

OpenAnimationSection::OpenAnimationSection(OpenType type)
    : m_type(type)
{
}

std::vector<BattleScript> OpenAnimationSection::scripts() const
{
    std::vector<int> own;
    std::vector<BattleScriptHurt> enemies;
    for (int slot = 0; slot < kSlots; ++slot) {
        auto* actor = BattleMovie::Instance()->GetBattleActor(slot);
        if (actor && actor->IsEnemy())
            enemies.push_back({ .cardIndex = actor->getRenderCardIndex(), .actorSlot = slot });
        else if (actor)
            own.push_back(actor->getRenderCardIndex());
    }

    if (m_type == kSneakAttack) {
        std::ranges::reverse(enemies);
        return { { .actionId = kSneakAttackAction, .attackIndices = own, .hurtScripts = enemies } };
    }
    // Takes the lowest occupied slot in the middle column, whatever its row. With 3 columns, for
    // example, slots 1 and 4 both leave the remainder 1, and slot 1 wins.
    auto middle = std::ranges::find_if(
        enemies, [](auto& enemy) { return enemy.actorSlot % kFormationColumns == kFormationColumns / 2; });
    // Enemies A, B, C with B in the middle become B, A, C; the others keep their order.
    if (middle != enemies.end())
        // Puts the middle enemy first, because the camera shows the first enemy close up.
        std::rotate(enemies.begin(), middle, middle + 1);
    return { { .actionId = kTitleShowAction, .attackIndices = own, .hurtScripts = enemies },
        { .actionId = kCardShowAction, .attackIndices = own } };
}

void OpenAnimationSection::Prepare()
{
    m_finished = false;
    auto* scene = sceneOfOpening();
    if (!scene)
        return;
    BattleMovie::Instance()->HideAllBattleActor();
    scene->showAllActors();
    // Each ticket overwrites the one before, so in a normal opening Update waits for the card
    // script and not for the title script.
    for (auto& script : scripts())
        m_lastScript = scene->addScript(std::move(script));
}

bool OpenAnimationSection::Update()
{
    auto* scene = sceneOfOpening();
    return m_finished = !scene || scene->isFinished(m_lastScript);
}

void OpenAnimationSection::DoEnd()
{
    auto* scene = sceneOfOpening();
    if (!scene)
        return;
    scene->hideAllActors();
    scene->removeAllStrokes();
    BattleMovie::Instance()->ShowAllBattleActor();
    scene->setVisible(true);
    engine::TextureCache::dropUnused();
}

/*
 * Jumps to the end of a battle by replacing every actor on the field. Prepare notes who is still
 * standing, clears all slots, and rebuilds the generals from the results that the constructor
 * copied out of the record. Update then waits until the rebuilt actors are at rest, but only for a
 * limited number of ticks.
 */
#include "Battle/section/ResultSection.h"

#include "Battle/BattleActor.h"
#include "Battle/BattleMovie.h"
#include "Battle/render/battle_ui/BattleUI.h"
#include "Battle/render/battle_ui/BattleUIManager.h"
#include "Battle/render/BattleScene.h"
#include "engine/base/log.h"
#include "network/protocol/BattleRecordMessages.h"

#include <algorithm>
#include <bitset>

using engine::log;

ResultSection::ResultSection(const CProto::ProtoBattleField& field)
    : m_wave(field.result.fight)
    , m_turn(field.result.turn)
{
    // Waves count from 1, so wave 3 is at index 2. If the record has no such wave, both map ids
    // stay -1.
    if (m_wave >= 1 && m_wave <= field.fights.size())
        m_maps = Sides::of(field.fights[m_wave - 1].maps, -1);
    for (auto& result : field.result.generals)
        if (result.general < field.generals.size())
            m_results.push_back(
                { int(field.generals[result.general].id), result.position, result.health, result.last_change });
}

void ResultSection::HandleForPVP()
{
    for (auto& result : m_results)
        result.slot = mirroredSlot(result.slot);
    m_maps.mirror();
}

void ResultSection::Prepare()
{
    log("Result Section: Begin");
    m_finished = false;
    m_ticks = 0;
    auto* movie = BattleMovie::Instance();
    auto* hud = BattleUIManager::Instance();
    hud->changeCurTurnNum(m_turn);
    hud->changeCurFightNum(m_wave);
    log("turn[%d] fight[%d]", m_turn, m_wave);

    // This must be noted before the actor is removed, since the slot is empty afterwards. An actor
    // that is already going to die doesn't count as standing.
    std::bitset<kSlots> standing;
    for (int slot = 0; slot < kSlots; ++slot) {
        auto* actor = movie->GetBattleActor(slot);
        standing[size_t(slot)] = actor && !actor->willDie();
        movie->RemoveBattleActor(slot);
    }
    log("generals size: %d", m_results.size());
    // A general without health is rebuilt only if he was standing until now, so that his death can
    // be shown. One who had fallen before the skip stays away. isSlot guards the access to the
    // bitset, which doesn't check its index.
    for (auto& result : m_results)
        if (result.health != 0 || (isSlot(result.slot) && standing[size_t(result.slot)]))
            rebuild(result);

    if (auto* scene = movie->getScene())
        scene->hideAllActors();
    if (auto* ui = movie->getUI())
        ui->updateRoundNum(0);
    if (!m_results.empty())
        hud->InitView();
    log("Result Section: End");
}

void ResultSection::rebuild(const GeneralResult& result) const
{
    int map = isEnemySlot(result.slot) ? m_maps.enemy : m_maps.own;
    log("pos[%d] mapID[%d]", result.slot, map);
    auto* actor = BattleMovie::Instance()->CreateBattleActor({ result.slot, float(result.health), result.id }, map);
    if (!actor)
        return;
    actor->setWillDie(result.health == 0);
    // Only generals whose last change was a loss are shown being hurt.
    if (result.lastChange < 0)
        actor->Hurt(0, 0, 20, false);
    actor->busyFor(1);
}

bool ResultSection::Update()
{
    constexpr int kPatience = 10; // number of ticks after which the section ends even if an actor is still busy
    auto isAtRest = [](const GeneralResult& result) {
        auto* actor = BattleMovie::Instance()->GetBattleActor(result.slot);
        return !actor || actor->IsFinished();
    };
    // The ticks are counted first, so the section ends on the 11th tick at the latest. A slot
    // without an actor counts as at rest.
    return m_finished = ++m_ticks > kPatience || std::ranges::all_of(m_results, isAtRest);
}

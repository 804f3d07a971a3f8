/*
 * Turns a recorded joint attack into one script for the scene's render cards and waits for that
 * script. The constructor stores the clashes by slot, already mirrored if needed. Prepare hides
 * the actors, gathers the cards of those still standing, marks the victims dead and hands the
 * script over. Update polls the ticket it got, and DoEnd swaps the cards for the actors again.
 */
#include "Battle/section/JointAttackSection.h"

#include "Battle/BattleActor.h"
#include "Battle/BattleMovie.h"
#include "Battle/render/battle_ui/BattleUIManager.h"
#include "Battle/render/BattleCard.h"
#include "Battle/render/BattleScene.h"
#include "Battle/Slots.h"
#include "network/protocol/BattleRecordMessages.h"

namespace {

BattleActor* standingActor(int slot)
{
    auto* actor = BattleMovie::Instance()->GetBattleActor(slot);
    return actor && !actor->willDie() ? actor : nullptr;
}

// Replaces each slot with the index of its actor's render card, or with -1 if the slot has no living actor.
void turnIntoCards(std::vector<int>& slots)
{
    for (int& slot : slots) {
        auto* actor = standingActor(slot);
        slot = actor ? actor->getRenderCardIndex() : -1;
    }
}

}

JointAttackSection::JointAttackSection(const CProto::ProtoBattleJointAttackInfo& record, bool mirror)
{
    auto slotsOf = [mirror](const auto& list) {
        std::vector<int> slots;
        for (int slot : list)
            slots.push_back(mirror ? mirroredSlot(slot) : slot);
        return slots;
    };
    for (auto& step : record.steps) {
        auto gauges = Sides::of(step.bars);
        if (mirror)
            gauges.mirror();
        m_clashes.push_back({ slotsOf(step.attackers), slotsOf(step.knocked_out), gauges.enemy, gauges.own });
    }
}

void JointAttackSection::Prepare()
{
    auto* movie = BattleMovie::Instance();
    auto* scene = movie->getScene();
    m_ticket = kNoScript;
    if (!scene)
        return;
    scene->getCardRootBack()->setVisible(false);
    movie->HideAllBattleActor();

    // The script gets a copy of the clashes. m_clashes keeps its slots, so a second Prepare would
    // start from slots again and not from card indices.
    BattleScript script { .actionId = kJointAttackAction, .joints = m_clashes };
    // Runs before any victim of this attack is marked dead, so combatants who fall in it still get
    // a card in the script.
    for (int slot = 0; slot < kSlots; ++slot) {
        auto* actor = standingActor(slot);
        if (!actor)
            continue;
        int index = actor->getRenderCardIndex();
        if (isEnemySlot(slot))
            script.hurtScripts.push_back({ .cardIndex = index });
        else
            script.attackIndices.push_back(index);
        if (auto* card = scene->getCard(index)) {
            card->goHome(); // the card may still be where an earlier joint attack moved it
            card->setVisible(true);
        }
    }
    for (auto& joint : script.joints) {
        for (int slot : joint.victims)
            if (auto* victim = standingActor(slot))
                victim->SetState(BattleActor::kDead);
        turnIntoCards(joint.attackers);
        turnIntoCards(joint.victims);
    }
    // With one side empty no script is added, and the ticket stays kNoScript.
    if (!script.attackIndices.empty() && !script.hurtScripts.empty())
        m_ticket = scene->addScript(std::move(script));
}

bool JointAttackSection::Update()
{
    auto* scene = BattleMovie::Instance()->getScene();
    return m_finished = !scene || scene->isFinished(m_ticket);
}

void JointAttackSection::DoEnd()
{
    auto* movie = BattleMovie::Instance();
    auto* scene = movie->getScene();
    if (!scene)
        return;
    scene->hideAllActors();
    scene->getCardRootBack()->setVisible(true);
    movie->ShowAllBattleActor();
    BattleUIManager::Instance()->InitView();
}

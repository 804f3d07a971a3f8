/*
 * Applies small changes of the battle's state, namely round, turn, gauges, order of action and new
 * combatants, by handing them to the movie, the actors or the HUD. The sections do their work in
 * Prepare and set m_finished there, except that a round with a banner sets it to true when the
 * banner's animation ends. Those that hold slots mirror them in HandleForPVP, which has to come
 * before Prepare.
 */
#include "Battle/section/MarkSections.h"

#include "Base/GameSize.h"
#include "Battle/BattleActor.h"
#include "Battle/BattleMovie.h"
#include "Battle/OneShot.h"
#include "Battle/render/battle_ui/BattleUIManager.h"
#include "Battle/render/BattleScene.h"
#include "engine/base/log.h"
#include "engine/draw/texture.h"
#include "network/protocol/BattleRecordMessages.h"

using namespace engine;

RoundSection::RoundSection(int round)
    : m_round(round)
{
}

RoundSection::~RoundSection()
{
    removeBanner();
}

void RoundSection::Prepare()
{
    log("BATTLE MOVIE ROUND :[%d]", m_round);
    auto* movie = BattleMovie::Instance();
    movie->SetRound(m_round);
    auto* scene = movie->getScene();
    // Only round 1 of fight 1 gets a banner, and only if there is a scene; round 1 of fight 2 is
    // finished at once.
    m_finished = !scene || m_round != 1 || BattleUIManager::Instance()->getCurFightNum() != 1;
    if (m_finished)
        return;

    removeBanner();
    m_banner = Node::create();
    scene->addOverlay(m_banner);
    // The animation may outlive the section, so the callback holds a weak reference and does
    // nothing once the section is gone.
    playOnce({ "publish/Game/kaizhan.ccbi", m_banner, kGameMiddle }, [section = WeakRef(this)] {
        if (section)
            section->m_finished = true;
    });
}

void RoundSection::DoEnd()
{
    removeBanner();
    TextureCache::dropUnused();
}

void RoundSection::removeBanner()
{
    if (m_banner)
        m_banner->removeFromParent();
}

TurnSection::TurnSection(const CProto::ProtoBattleTurnInfo& turn)
    : m_turn(turn.turn)
{
    for (auto& gauge : turn.gauges)
        m_gauges.push_back({ gauge.position, gauge.rescue });
}

void TurnSection::Prepare()
{
    auto* movie = BattleMovie::Instance();
    movie->SetTurn(m_turn);
    log("BATTLE MOVIE TURN :[%d]", m_turn);
    m_finished = true;
    for (auto [slot, rescue] : m_gauges)
        if (auto* actor = movie->GetBattleActor(slot))
            actor->SetRescue(float(rescue), 0);
}

void TurnSection::HandleForPVP()
{
    for (auto& gauge : m_gauges)
        gauge.slot = mirroredSlot(gauge.slot);
}

// Keeps at most the first kMostHeads positions: of 12 positions the last 2 are dropped, while a
// list of 6 is taken whole.
HeadArraySection::HeadArraySection(const CProto::ProtoBattleAttackOrderInfo& order)
    : m_slots(order.positions.begin(), order.positions.begin() + std::min(order.positions.size(), kMostHeads))
{
}

void HeadArraySection::Prepare()
{
    BattleUIManager::Instance()->setSpeedPosArray(m_slots);
    m_finished = true;
}

void HeadArraySection::HandleForPVP()
{
    for (int& slot : m_slots)
        slot = mirroredSlot(slot);
}

AddBattleActorSection::AddBattleActorSection(const BattleGeneralInfo& general)
    : m_general(general)
{
}

void AddBattleActorSection::Prepare()
{
    auto* movie = BattleMovie::Instance();
    movie->CreateBattleActor(m_general);
    if (auto* scene = movie->getScene())
        scene->hideAllActors();
    m_finished = true;
}

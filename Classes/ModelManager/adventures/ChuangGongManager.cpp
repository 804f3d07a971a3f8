/*
 * Tracks the boss event from the server's replies: a list reply sets the times, prices and bosses,
 * and the replies about fights, purchases and rests adjust single values in between. Rankings
 * arrive one boss at a time with the lists and are collected until a new event starts. The
 * pictures come from the NPC tables and the skills from a local table.
 */
#include "ModelManager/adventures/ChuangGongManager.h"

#include "Framework/ZQTipManager.h"
#include "Model/battlemap.pb.h"
#include "Model/sscg.pb.h"
#include "ModelManager/adventures/AdventureRequests.h"
#include "ModelManager/formation/BattleMapManager.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"

#include <span>

using namespace CProto;

ChuangGongManager* ChuangGongManager::Instance()
{
    static ChuangGongManager manager;
    return &manager;
}

ChuangGongManager::ChuangGongManager()
    : m_sscgTable(std::make_unique<sscg::sscglist>())
{
}

ChuangGongManager::~ChuangGongManager() = default;

float ChuangGongManager::getUpdataTime() const
{
    return float(GlobalManager::Instance()->getChuangGongUpdateTime());
}

const BossItem* ChuangGongManager::getBossItemByIndex(int index) const
{
    return atIndex(m.bosses, index);
}

const battlemap::battlenpcinfo* ChuangGongManager::npcOf(int bossId) const
{
    // Covers all five slots, not just those in use. If the list shrinks from five bosses to three,
    // the last two can still be found. The current ones come first and win if an id occurs twice.
    const std::span slots(m.bosses.data(), kBosses);
    auto* boss = firstWith(slots, &BossItem::id, uint32_t(bossId));
    return boss ? BattleMapManager::Instance()->getNpcInfoByIndex(int(boss->npc)) : nullptr;
}

std::string ChuangGongManager::getBossIconById(int bossId) const
{
    auto* npc = npcOf(bossId);
    return npc ? npc->faceid() : "";
}

std::string ChuangGongManager::getBossAvatarById(int bossId) const
{
    auto* npc = npcOf(bossId);
    return npc ? npc->model_res() : "";
}

const sscg::SscgSkill* ChuangGongManager::getSkillInfoById(int skillId) const
{
    return firstWith(m_sscgTable->skill(), &sscg::SscgSkill::skillid, skillId);
}

const RankList* ChuangGongManager::getRankList(int bossId) const
{
    return firstWith(m.rankings, &RankList::boss, bossId);
}

void ChuangGongManager::requestBOSS_LIST_SC(int bossId, bool awaitReply)
{
    DataPacketFactory::SendZQCMD_CSC_BOSS_LIST(bossId, awaitReply);
}

void ChuangGongManager::requestBOSS_BATTLE(int bossId)
{
    DataPacketFactory::SendZQCMD_CSC_BOSS_BATTLE(bossId);
}

void ChuangGongManager::requestBOSS_CNT()
{
    DataPacketFactory::send_ZQCMD_CSC_BOSS_CNT();
}

void ChuangGongManager::requestBOSS_REST_CLEAR()
{
    DataPacketFactory::send_ZQCMD_CSC_BOSS_REST_CLEAR();
}

void ChuangGongManager::parseBOSS_LIST_SC(const ZQCMD_CSC_BOSS_LISTSC& reply)
{
    // isActive still sees the previous reply here, so this must come before m.timeout is set. A
    // change from -60 to 3600 means that an event has begun, and the old selection and rankings no
    // longer apply.
    if (!isActive() && reply.time_left > 0) {
        m.selected.reset();
        clearRankList();
    }
    m.timeout = reply.time_left;
    m.fightCount = reply.fights_used;
    m.maxFightCount = reply.fights_allowed;
    m.restTime = reply.rest_time;
    m.price = reply.price;
    m.bosses.assign(reply.bosses.data(), size_t(reply.bosses.size()));
    // The selection is a copy, not a pointer into m.bosses, so it has to be updated from the new
    // list.
    if (auto* now = m.selected ? firstWith(m.bosses, &BossItem::id, m.selected->id) : nullptr)
        m.selected = *now;
    keep(reply.ranking);
}

void ChuangGongManager::keep(const RankList& ranking)
{
    constexpr int kNoBoss = -1;
    // Set even if the ranking isn't stored, and -1 if there was none.
    m.latestRanking = ranking.boss;
    // Once five rankings are stored, only those bosses can be updated; a sixth boss's ranking is
    // dropped.
    if (ranking.boss != kNoBoss && (m.rankings.size() < kBosses || getRankList(ranking.boss)))
        replaceOrAppend(m.rankings, ranking, &RankList::boss);
}

void ChuangGongManager::parseBOSS_BATTLE_SC(const ZQCMD_CSC_BOSS_BATTLESC& reply)
{
    if (reply.result == 0) {
        m.fightCount = reply.fights_used;
        m.restTime = reply.rest_time;
        // Only the player's own damage is updated. The rest of the ranking waits for the next list
        // that brings it.
        if (auto* ranking = firstWith(m.rankings, &RankList::boss, int(reply.boss)))
            ranking->own_damage = reply.own_damage;
    } else if (!reply.message.empty()) {
        ZQTipManager::Instance()->ShowCenterTip(reply.message, 3);
    }
}

void ChuangGongManager::parseBOSS_CNT(const ZQCMD_CSC_BOSS_CNTSC& reply)
{
    if (reply.result == 0) {
        // The reply also carries the price for the next purchase, so both change together.
        m.maxFightCount = reply.fights_allowed;
        m.price = reply.price;
    } else if (!reply.message.empty()) {
        ZQTipManager::Instance()->ShowConfrimDialog(reply.message);
    }
}

void ChuangGongManager::parseBOSS_REST_CLEAR(const ZQCMD_CSC_BOSS_REST_CLEARSC& reply)
{
    if (reply.result == 0)
        m.restTime = 0;
}

int ChuangGongManager::readLocalData()
{
    return ModelParseUtil::loadTable(*m_sscgTable);
}

void ChuangGongManager::ReleaseData()
{
    // The table is emptied too, so getSkillInfoById finds nothing until readLocalData has run
    // again.
    m_sscgTable->Clear();
    m = {};
}

/*
 * Manages skill fragments and the robberies that win them. The fragment list is filtered and
 * ordered when it arrives, and the other methods rely on that order. A robbery starts from the
 * victim list, asks first if it would end a truce, and sends either one fight or a batch. Fragment
 * ids hold the skill in the upper bits and the piece in the lowest three.
 */
#include "ModelManager/adventures/LueduoManager.h"

#include "Base/TextIds.h"
#include "Battle/BattleMovie.h"
#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "Model/battlemap.pb.h"
#include "Model/general.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/adventures/AdventureRequests.h"
#include "ModelManager/formation/BattleMapManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/skills/SkillManager.h"

using namespace CProto;

namespace {

const skill::skillinfo* composedSkill(int id)
{
    return SkillManager::Instance()->getSkillInfoById(id);
}

// The quality class of a fighter in a victim's line-up. -1 if the tables don't have the fighter.
int classInLineup(const stVictim& victim, int id)
{
    // The same number means a general in a player's line-up and an NPC in any other, so the
    // victim's kind decides which table to use.
    if (victim.isPlayer()) {
        auto* general = GeneralManager::Instance()->getGeneralInfoByID(id);
        return general ? int(general->classlevel()) : -1;
    }
    auto* npc = BattleMapManager::Instance()->getNpcInfoByIndex(id);
    return npc ? int(npc->class_()) : -1;
}

stVictim victimOf(const stVictimProfile& profile)
{
    stVictim victim { profile.victimType, profile.npcId, profile.guid, profile.level, profile.vipLevel };
    victim.rate = victim.isPlayer() ? 0 : uint8_t(profile.rate);
    victim.name.assign(profile.name.begin(), profile.name.end());
    // Numbers of 0 or less are empty places in the line-up.
    for (int id : profile.lineup)
        if (id > 0)
            victim.lineup.push_back(int16_t(id));
    // Highest class first. Fighters of equal class keep the server's order, and unknown ones, with
    // class -1, go last.
    std::ranges::stable_sort(victim.lineup, std::greater(), [&](int id) { return classInLineup(victim, id); });
    return victim;
}

}

int stFragInfo::getFragCnt() const
{
    // The number of pieces that the skill is composed of, or 0 if the tables don't have the skill.
    auto* skill = composedSkill(getSkillID());
    return skill ? int(skill->fragment_num()) : 0;
}

LueduoManager* LueduoManager::Instance()
{
    static LueduoManager manager;
    return &manager;
}

int LueduoManager::getFragCount(int skill, int piece) const
{
    // Skill 12 and piece 3 give id 99; back again, 99 >> 3 is 12 and 99 & 7 is 3. A piece must
    // therefore be 0 to 7.
    auto* held = firstWith(m.fragments, &stFragInfo::id, skill * 8 + piece);
    return held ? held->count : 0;
}

std::vector<int> LueduoManager::getListedSkills() const
{
    std::vector<int> skills;
    for (auto& piece : m.fragments) {
        const int skill = piece.getSkillID();
        // Comparing with the last skill is enough to avoid duplicates, because sorting puts all
        // pieces of a skill next to each other. A skill with counts 0, 0, 2 is added at its third
        // piece; one with only zeros must be in defaultShown.
        if ((skills.empty() || skills.back() != skill) && piece.getFragID() < piece.getFragCnt()
            && (piece.count > 0 || m.defaultShown.contains(skill)))
            skills.push_back(skill);
    }
    return skills;
}

void LueduoManager::requestFragList()
{
    DataPacketFactory::SendRequestFragList();
}

void LueduoManager::requestFragCompose()
{
    DataPacketFactory::SendRequestFragCompose(m.skillId);
}

void LueduoManager::parseFragData(const ZQCMD_CSC_FRAGMENT_LISTSC& reply)
{
    m.truce = Countdown(reply.truceSeconds);
    m.defaultShown = { reply.shownSkills.begin(), reply.shownSkills.end() };
    m.fragments.clear();
    for (auto [id, count] : reply.fragments)
        if (composedSkill(id >> 3))
            m.fragments.push_back({ id, count });
    // getListedSkills only walks through m.fragments, so a default skill without any pieces needs
    // an entry for piece 0. For skill 12 its id is 96.
    for (int skill : m.defaultShown)
        if (composedSkill(skill) && !firstWith(m.fragments, &stFragInfo::getSkillID, skill))
            m.fragments.push_back({ uint16_t(skill << 3) });
    sortFragBySkillGrade();
}

void LueduoManager::sortFragBySkillGrade()
{
    std::set<int> others;
    for (auto& piece : m.fragments)
        if (!m.defaultShown.contains(piece.getSkillID()))
            others.insert(piece.getSkillID());
    // insert returns the first of the other skills, so the loop sorts only those; the default ones
    // stay in front in their own order. If skills 5, 6 and 7 have grades 2, 2 and 1, the swaps
    // give 7, 6, 5, where a stable sort would give 7, 5, 6. The grades are read without a null
    // check because parseFragData keeps only fragments of known skills.
    std::vector<int> skills(m.defaultShown.begin(), m.defaultShown.end());
    // Sorts by grade. Don't replace this loop with a standard sort, because skills of the same grade would then be
    // shown in a different order.
    for (auto a = skills.insert(skills.end(), others.begin(), others.end()); a != skills.end(); ++a)
        for (auto b = a + 1; b != skills.end(); ++b)
            if (composedSkill(*b)->grade() < composedSkill(*a)->grade())
                std::iter_swap(a, b);

    std::vector<stFragInfo> sorted;
    // Keeps at most as many entries per skill as it has pieces: if a skill has three pieces but
    // five entries, the first three stay. `taken` counts only entries of the current skill,
    // because the comparison before it must hold first.
    for (int skill : skills)
        for (int taken = 0; auto& piece : m.fragments)
            if (piece.getSkillID() == skill && taken++ < piece.getFragCnt())
                sorted.push_back(piece);
    m.fragments = std::move(sorted);
}

void LueduoManager::parseFragCompose(const ZQCMD_CSC_FRAGMENT_COMPOSESC& reply)
{
    constexpr int kOutOfDate = 7;
    // The pieces shown no longer match the server's, so they're requested again, but only while
    // the scene can still compose.
    if (reply.result == kOutOfDate && m.scene && m.scene->canMix())
        requestFragList();
    if (reply.result != 0)
        return;
    // The position in the reply is the piece number, and the counts replace the old ones rather
    // than being subtracted. A piece that isn't in the list is logged, not added.
    for (int piece = 0; piece < std::min(int(reply.pieceCounts.size()), kMostPieces); ++piece) {
        if (auto* held = firstWith(m.fragments, &stFragInfo::id, reply.skillId * 8 + piece))
            held->count = reply.pieceCounts[piece];
        else
            engine::log("can not find. skill_id = %d, frag_id = %d", reply.skillId, piece);
    }
    m.skillId = reply.skillId; // the panel shows another skill if the pieces have disappeared before the reply
    // Called last, so that the scene finds the new counts and skill.
    if (m.scene)
        m.scene->onComposed();
}

void LueduoManager::showSkillFragOriginDataViewByFullID(uint16_t id, int count)
{
    // Set before the popup opens, so that the view can read it from the start.
    m.shownFragment = { id >> 3, id & 7, count };
    CGame::Instance()->ShowPopup(kFragmentView);
}

void LueduoManager::requestUsePeaceToken(Payment payment)
{
    DataPacketFactory::SendFragUsePeaceToken(payment);
}

void LueduoManager::parseUsePeacetoken(const ZQCMD_CSC_FRAGMENT_ROBBERY_USE_PEACE_TOKENSC& reply)
{
    if (reply.result == 0)
        m.truce = Countdown(reply.truceSeconds);
}

const stVictim* LueduoManager::getVictimInfoByIdx(int index) const
{
    return atIndex(m.victims, index);
}

int LueduoManager::getVictimTurnCnt() const
{
    // If the turn starts beyond the last victim, the difference is negative and the count is 0.
    return std::clamp(int(m.victims.size()) - getVictimTurnStart(), 0, kVictimsATurn);
}

bool LueduoManager::nextVictimTurn()
{
    constexpr int kTurns = 3;
    // Turns are 0, 1 and 2, so the call fails at turn 2. The number of victims isn't considered.
    if (m.turn + 1 >= kTurns)
        return false;
    ++m.turn;
    return true;
}

void LueduoManager::requestVictimList()
{
    DataPacketFactory::SendRequestFragVictimList(m.wanted.id);
}

void LueduoManager::checkSendRefreshVictims()
{
    // Clears the flag while reading it, so that one due refresh sends one request.
    if (std::exchange(m.refreshDue, false))
        requestVictimList();
}

void LueduoManager::parseFragVictimListData(const ZQCMD_CSC_FRAGMENT_ROBBERY_VICTIM_LISTSC& reply)
{
    m.turn = 0;
    m.victims.clear();
    // Empty places are skipped, so an index into m.victims can differ from the position in the
    // reply.
    for (auto& profile : reply.victims)
        if (profile.victimType != eVictimType::none)
            m.victims.push_back(victimOf(profile));
    if (!refreshView(kRobberyVictimsView))
        CGame::Instance()->ShowPopup(kRobberyVictimsView);
}

void LueduoManager::checkPeaceRequestFragFight(int index)
{
    auto* victim = getVictimInfoByIdx(index);
    // A copy, because a new list can replace m.victims while the dialog is open, and the index
    // could then mean someone else.
    m.lastVictim = victim ? std::optional(*victim) : std::nullopt;
    // Only robbing a player during a truce needs the question. Without a victim,
    // requestLastFragFight does nothing.
    if (!victim || !victim->isPlayer() || m.truce.isOver())
        return requestLastFragFight();
    ZQTipManager::Instance()->ShowDialog({ .title = kTextTruce,
        .text = kTextReallyEndTruce,
        .left = { kTextOk, [this] { requestLastFragFight(); } },
        .right = { kTextCancel } });
}

void LueduoManager::requestLastFragFight()
{
    if (m.lastVictim)
        rob(*m.lastVictim, false);
}

void LueduoManager::requestFragFight(int index, bool tenTimes)
{
    // Unlike checkPeaceRequestFragFight, this neither asks about a truce nor changes lastVictim.
    if (auto* victim = getVictimInfoByIdx(index))
        rob(*victim, tenTimes);
}

void LueduoManager::rob(const stVictim& victim, bool tenTimes)
{
    // Reset so that the previous robbery's success isn't taken for this one's.
    m.gainFrag = false;
    namespace requests = DataPacketFactory;
    if (tenTimes) {
        BattleMovie::Instance()->setBatState();
        // Assumes a full batch until parseRobberyBat stores how many fights really took place.
        m.batCount = kBatch;
        requests::SendFragRobberyBat(m.wanted.id, victim.kind, victim.npcId, victim.guid);
    } else {
        requests::SendFragRobbery(m.wanted.id, victim.kind, victim.npcId, victim.guid);
    }
}

void LueduoManager::parseRobberyBat(const ZQCMD_CSC_FRAGMENT_ROBBERY_BATSC& reply)
{
    m.gainFrag = reply.fragmentWon != 0;
    m.batCount = reply.fightsDone;
}

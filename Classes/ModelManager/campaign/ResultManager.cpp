/*
 * Keeps what the player gained from the last battle, date or batch of used items for the screens
 * that show it. A battle's result is stored first, then its drops are split into pieces that fall
 * during playback, and last the battle movie is told to go on or a sweep's popup opens. A date
 * replaces the same stored outcome as a battle, while a batch has its own list. All three set the
 * one count of reward items, so that count belongs to whichever came last. The stories shown
 * during fights are also kept here, by fight.
 */
#include "ModelManager/campaign/ResultManager.h"

#include "Base/ZQStringTool.h"
#include "Battle/BattleMovie.h"
#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/PendingPushes.h"
#include "Framework/ViewIds.h"
#include "Model/stage.pb.h"
#include "ModelManager/adventures/LueduoManager.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/league/XMBossManager.h"
#include "network/protocol/AffectionMessages.h"
#include "network/protocol/AppraisalMessages.h"
#include "network/protocol/ItemMessages.h"

#include <algorithm>
#include <climits>
#include <cstdlib>
#include <span>

using namespace CProto;

namespace {

// The number at the start of a text, or -1 if there's none.
int leadingNumber(const std::string& text)
{
    char* end = nullptr;
    long number = std::strtol(text.c_str(), &end, 10);
    // If there are no digits, strtol leaves `end` at the start of the text. "12abc" gives 12 and
    // "abc" gives -1. The clamp matters where long is wider than int.
    return end == text.c_str() ? -1 : int(std::clamp<long>(number, INT_MIN, INT_MAX));
}

bool isMoney(const stItemInfo& line)
{
    constexpr int kSilver = 8, kGold = 9;
    return line.type == kSilver || line.type == kGold;
}

// Whether the player watches the fight, so that its drops can fall.
bool isPlayedBack(eBattleType type)
{
    using enum eBattleType;
    return type != story && type != sweep && type != towerSweep && type != robberySweep;
}

void tellRobbery(std::span<const DropItem> drops)
{
    // A skill fragment after the first 40 drops isn't noticed. The flag is only ever set here, not
    // cleared.
    constexpr size_t kSearched = 40;
    auto searched = drops.first(std::min(drops.size(), kSearched));
    if (firstWith(searched, &DropItem::kind, eRewardSkillFragment))
        LueduoManager::Instance()->setGainFrag(true);
}

void tellTrial(std::span<const DropItem> drops)
{
    auto* trial = XMBossManager::Instance();
    trial->sethaveBattleAwards(!drops.empty());
    // The list belongs to XMBossManager and still has the awards of the previous fight, so it's
    // emptied before the new ones are added.
    trial->getBattleAwards().clear();
    for (auto& drop : drops)
        trial->getBattleAwards().push_back({ drop.kind, int(drop.id), drop.count });
}

}

ResultManager* ResultManager::Instance()
{
    static ResultManager manager;
    return &manager;
}

ResultManager::ResultManager() = default;
ResultManager::~ResultManager() = default;

const BattleReslutGeneral* ResultManager::getResultGeneralByIdx(int index) const
{
    return atIndex(m_outcome.generals, index);
}

const DropItem* ResultManager::getRewardItemByIdx(int index) const
{
    return index < m_rewardItemCount ? atIndex(m_outcome.drops, index) : nullptr;
}

const stItemInfo* ResultManager::getBaobeiBatchItemByIdx(int index) const
{
    return index < m_rewardItemCount ? atIndex(m_batch, index) : nullptr;
}

const stage::awardinfo* ResultManager::getCurExAwardInfo() const
{
    auto* campaign = PveManager::Instance();
    auto* stage = campaign->getStageById(m_stageId);
    return stage ? campaign->getAwardById(stage->ex_award_id()) : nullptr;
}

bool ResultManager::needShowVipAdd() const
{
    constexpr unsigned kBonusBadge = 7;
    auto* me = Character::Instance();
    auto type = getBattleType();
    return me->getIsHuiyuanShow(kBonusBadge) && (me->getHuiyuan() || me->getSuperHuiyuan())
        && (type == eBattleType::stage || type == eBattleType::story || type == eBattleType::sweep);
}

void ResultManager::keep(const BattleOutcome& outcome)
{
    m_outcome = outcome;
    // The cast goes through a signed byte, so 0x0103 becomes 3 and 0xFF becomes -1.
    m_outcome.type = eBattleType(int8_t(outcome.type)); // only the low byte of the server's value is valid
    m_rewardItemCount = outcome.drops.size();
}

void ResultManager::parseResultData(const ZQCMD_SC_BATTLE_RESULTSC& result)
{
    keep(result);
    m_received = true;
    m_stageId = int(result.stage);
    m_totalDamage = int(result.total_damage);
    m_reputation = int(result.reputation);
    // A battle gives none of this, so the value from an earlier date must not remain.
    m_admire = 0;

    const auto type = getBattleType();
    // Pieces left over from the previous battle must not fall in this one.
    m_dropQueue.clear();
    for (auto& drop : m_outcome.drops) {
        // This has to run before the count is raised below. A drop with count 0 then adds no
        // falling pieces, but is still listed as one item.
        if (result.result > 0 && isPlayedBack(type))
            queuePieces(drop);
        drop.count = std::max<uint8_t>(drop.count, 1);
    }
    m_unpickedDrops = getDropLeftCnt();

    // endPlayback asks LueduoManager whether a fragment was gained, so this has to come before it.
    if (type == eBattleType::robbery || type == eBattleType::robberySweep)
        tellRobbery(result.drops);
    if (type == eBattleType::sweep)
        expectPush(ZQCMD_CSC_USERINFO_SYN); // this push will say whether the next sweep costs gold
    endPlayback();
    if (result.result < 0 && (type == eBattleType::leagueBoss || type == eBattleType::otherLeagueBoss))
        tellTrial(result.drops);
}

void ResultManager::endPlayback() const
{
    auto* movie = BattleMovie::Instance();
    auto type = getBattleType();
    // While the movie is still running, the result is only stored. A story is the one type that is
    // skipped at this point.
    if (movie->getState() != BattleMovie::kFinished) {
        if (type == eBattleType::story)
            movie->SkipBattle(0);
        return;
    }
    movie->CancleWaitForResult();
    if (type == eBattleType::sweep || type == eBattleType::robberySweep) {
        // If a robbery gave no fragment, the list of victims stays open for the next one.
        if (type == eBattleType::sweep || LueduoManager::Instance()->getGainFrag())
            CGame::Instance()->ClosePopups();
        CGame::Instance()->ShowPopup(kSweepResultView);
    } else if (type != eBattleType::towerSweep) {
        movie->SkipBattle(0);
    }
}

void ResultManager::setDateResultDate(const dateReward& reward)
{
    keep(reward);
    engine::log("generals_arraylen = %d", getGeneralsNum());
    m_admire = int(reward.affection);
    m_dateReceived = true;
}

// Splits a drop into up to three equal pieces. The last piece also gets the remainder.
void ResultManager::queuePieces(const DropItem& drop)
{
    // A count of 8 gives pieces of 2, 2 and 4, and a count of 2 gives 1 and 1. A count of 0 gives
    // none, so the division is never reached with 0 pieces.
    int pieces = std::min<int>(drop.count, 3);
    for (int piece = 1; piece <= pieces; ++piece) {
        int count = drop.count / pieces + (piece == pieces ? drop.count % pieces : 0);
        m_dropQueue.push_back({ drop.kind, drop.id, uint8_t(count) });
    }
}

std::vector<DropItem> ResultManager::getDropsByRatio(float ratio)
{
    float share = ratio > 0 ? std::min(ratio, 1.f) : 0;
    // The share is of the pieces still queued, rounded down. With 5 pieces, 0.5 takes 2, and the
    // next 0.5 takes 1 of the remaining 3. Only a ratio of 1 or more is sure to empty the queue.
    auto end = m_dropQueue.begin() + int(float(m_dropQueue.size()) * share);
    std::vector<DropItem> taken(m_dropQueue.begin(), end);
    m_dropQueue.erase(m_dropQueue.begin(), end);
    return taken;
}

void ResultManager::clearDrop()
{
    m_dropQueue.clear();
    m_unpickedDrops = 0;
}

void ResultManager::setBatchUseResultData(const ZQCMD_CSC_ITEM_BAT_OPER_RETSC& used)
{
    std::vector<stItemInfo> lines;
    for (auto& line : used.lines)
        lines.push_back({ line.type, line.id, line.count });
    keepBatch(std::move(lines));
}

void ResultManager::setJianbaoBatchResultData(const ZQCMD_CSC_ITEM_LISTSC& appraised)
{
    keepBatch({ appraised.items.begin(), appraised.items.end() });
}

// Keeps what the player has got from a batch of used items. The screen shows silver and gold first, so the first two
// entries of silver or gold are swapped to the front of the list.
void ResultManager::keepBatch(std::vector<stItemInfo> lines)
{
    size_t front = 0;
    for (auto& line : lines) {
        if (!isMoney(line))
            continue;
        // For silver and gold the two fields are exchanged, so `count` then has what was sent as
        // `id`. This is done to all money entries, including those that aren't moved.
        std::swap(line.id, line.count);
        // Item, silver, item, gold becomes silver, gold, item, item. The entry that moves back has
        // already been visited, so no entry has its fields exchanged twice.
        if (front < 2)
            std::swap(line, lines[front++]);
    }
    // The size has to be read before the move, which leaves `lines` without its entries.
    m_rewardItemCount = int(lines.size());
    m_batch = std::move(lines);
}

const _stStoryInBattle* ResultManager::getStoryInBattleByFight(int fight) const
{
    return atIndex(m_storiesInBattle, fight);
}

void ResultManager::setStoryInBattle(std::string_view turns, std::string_view stories)
{
    std::vector<std::string> turnOf, storyOf;
    ZQStringTool::split(turns, "|", turnOf);
    ZQStringTool::split(stories, "|", storyOf);
    clearStoryInBattle();
    // The shorter list decides: "3|5|2" with "101|102" gives the pairs 3, 101 and 5, 102. A part
    // without a number is passed on as -1 instead of being skipped.
    for (size_t fight = 0; fight < std::min(turnOf.size(), storyOf.size()); ++fight)
        addStoryInBattle(leadingNumber(turnOf[fight]), leadingNumber(storyOf[fight]));
}

void ResultManager::ReleaseData()
{
    // Only the battle type and the lists of drops, batch items and stories are reset. The stage,
    // the damage and the reputation keep their values until the next result.
    m_outcome.type = kNoBattle;
    m_outcome.drops.clear();
    m_dropQueue.clear();
    m_batch.clear();
    m_storiesInBattle.clear();
}

/*
 * Keeps the player's progress in flat lists and turns an address of chapter, map and stage into
 * one position in them. A full message replaces the lists that it contains, a sync message changes
 * parts of them, and a batch message sets only the used fights of one type's records. After a full
 * or sync message, the lists of what the player has seen are grown to match the server's, since
 * PveManager won't build its tree from short ones. Typed stages have extra records, found through
 * an index that must be rebuilt after records are added or removed.
 */
#include "ModelManager/campaign/PveProgress.h"

#include <algorithm>
#include <bit>
#include <numeric>

using namespace CProto;

namespace {

int64_t slotOf(const StageAddress& address)
{
    return PveProgress::stageSlot(address.chapter, address.map, address.stage);
}

// An empty list from the server means "no change".
void replaceFlags(BitString& flags, const auto& sent)
{
    if (!sent.empty())
        flags = BitString(sent);
}

}

// Chapter 2, map 3 has slot 2 * kSlots + 3. A map of kSlots or more would share its slot with a
// map of a later chapter, so it gives -1, as negative numbers do.
int64_t PveProgress::mapSlot(int chapter, int map)
{
    return chapter >= 0 && map >= 0 && map < kSlots ? int64_t(chapter) * kSlots + map : -1;
}

int64_t PveProgress::stageSlot(int chapter, int map, int stage)
{
    auto slot = mapSlot(chapter, map);
    return slot >= 0 && stage >= 0 && stage < kSlots ? slot * kSlots + stage : -1;
}

void PveProgress::take(const ZQCMD_CSC_USEREXPLORE_FULLDATASC& all)
{
    replaceFlags(stages, all.stages);
    replaceFlags(sectionflags, all.section_flags);
    replaceFlags(mapflags, all.map_flags);
    growClientFlags();
    if (!all.stars.empty())
        m_stars.assign(all.stars.begin(), all.stars.end());

    for (auto [type, sent] : { std::pair { kEliteStage, &all.elite_stages }, { kBossStage, &all.boss_stages },
             { kHiddenStage, &all.hidden_stages }, { kAwardStage, &all.award_stages } }) {
        // Unlike the flags, these lists are replaced even if the new one is empty, which removes
        // all records of the type.
        m_typed[type].records.assign(sent->begin(), sent->end());
        m_typed[type].reindex();
    }
}

void PveProgress::take(const ZQCMD_CSC_USEREXPLORE_SYNSC& change)
{
    if (bit(change.changed, 0))
        replaceFlags(sectionflags, change.section_flags);
    if (bit(change.changed, 1))
        replaceFlags(mapflags, change.map_flags);
    growClientFlags();
    if (!bit(change.changed, 2))
        return;
    for (auto& stage : change.stages)
        apply(stage);
    for (auto& typed : m_typed)
        typed.reindex();
}

bool PveProgress::take(const ZQCMD_CSC_USEREXPLORE_SYN_BATCHSC& batch)
{
    auto* typed = typedStages(int(batch.kind));
    if (!typed)
        return false;
    for (auto& record : typed->records)
        record.fights_used = batch.sample.fights_used;
    return !typed->records.empty();
}

void PveProgress::apply(const stExploreStageSynData& change)
{
    auto slot = slotOf(change);
    if (slot < 0)
        return;
    if (auto* typed = typedStages(int(change.kind)))
        typed->apply(change);
    stages.set(slot, change.finished != 0);
    if (slot < std::ssize(m_stars))
        m_stars[size_t(slot)] = int8_t(change.stars);
}

void PveProgress::growClientFlags()
{
    stagesfirstin.growTo(stages);
    sectionfirstfinish.growTo(sectionflags);
    mapfirstinflags.growTo(mapflags);
    mapnewbrandflags.growTo(mapflags);
}

// Counts all chapters up to the last open one, even if some of them are closed. Each chapter has a bit in the flags.
// The flags end at the first byte that is 0.
int PveProgress::openChapterCount() const
{
    auto& bytes = sectionflags.bytes();
    auto used = std::ranges::find(bytes, 0) - bytes.begin();
    // For the bytes 0xFF, 0x05, 0x00, `used` is 2 and the result is 8 * 1 + 3 = 11, although bit 1
    // of the second byte is 0.
    return used == 0 ? 0 : int(8 * (used - 1) + std::bit_width(bytes[size_t(used - 1)]));
}

int PveProgress::starsOfStage(int chapter, int map, int stage) const
{
    auto slot = stageSlot(chapter, map, stage);
    return slot >= 0 && slot < std::ssize(m_stars) ? m_stars[size_t(slot)] : 0;
}

int PveProgress::starsOfMap(int chapter, int map, int stageCount) const
{
    auto first = stageSlot(chapter, map, 0);
    auto end = first + std::clamp(stageCount, 0, kSlots);
    if (first < 0 || end >= std::ssize(m_stars))
        return 0;
    return uint8_t(std::accumulate(m_stars.begin() + first, m_stars.begin() + end, 0));
}

PveProgress::TypedStages* PveProgress::typedStages(int type)
{
    return type == kStoryStage ? nullptr : atIndex(m_typed, type);
}

const stExploreStageDataEx* PveProgress::typedStage(PveStageType type, int chapter, int map, int stage) const
{
    auto* typed = atIndex(m_typed, type);
    auto slot = stageSlot(chapter, map, stage);
    return typed && slot >= 0 ? typed->bySlot.find(typed->records, slot) : nullptr;
}

// Starts from the allowed and used fights each time, so repeated calls don't add up. With 2 added,
// 3 allowed and 4 used, 1 is left. The result can be negative, and applyTypedRecord turns that
// into 0.
void PveProgress::updateFightExMaxByVipAdd(int add, PveStageType type)
{
    if (auto* typed = typedStages(type))
        for (auto& record : typed->records)
            record.fights_left = int8_t(int64_t(add) + record.fights_allowed - record.fights_used);
}

void PveProgress::TypedStages::reindex()
{
    bySlot.rebuild(records, slotOf);
}

// Applies one of a message's changes. `bySlot` is only rebuilt after the last change, so records that the same message
// has added can't be found in it yet.
void PveProgress::TypedStages::apply(const stExploreStageSynData& change)
{
    bool remove = change.remove == 1;
    if (bySlot.positionOf(slotOf(change)) < 0) {
        if (!remove)
            records.push_back({ StageAddress(change), SpecialStageState(change) });
        return;
    }
    // Searches the list itself, because earlier changes in the same message may have removed
    // records, and then the positions in `bySlot` no longer fit. This record may be gone as well.
    auto record = std::ranges::find(records, slotOf(change), slotOf);
    if (record == records.end())
        return;
    if (remove) {
        records.erase(record);
        return;
    }
    // The bits are replaced as a whole. A field without a bit keeps its old value, but
    // applyTypedRecord then ignores the state and the fight counts.
    record->present = change.present;
    if (bit(change.present, 0))
        record->state = change.state;
    if (bit(change.present, 1))
        record->value = change.value;
    if (bit(change.present, 2)) {
        record->fights_used = change.fights_used;
        record->fights_allowed = change.fights_allowed;
        record->fights_left = change.fights_left;
    }
}

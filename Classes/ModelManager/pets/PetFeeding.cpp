#include "ModelManager/pets/PetFeeding.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/pet.pb.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/Power.h"
#include "network/commands/DataPacketFactory.h"

#include <algorithm>

namespace {

// Null for an empty one.
const pet::petSoul* soulIn(const _stPetUpSrc& food)
{
    return food.count > 0 ? PetManager::Instance()->getPetSoulInfoByPetID(food.petId) : nullptr;
}

// The least is eaten first; souls that the table doesn't know come last.
auto worthOf(const _stPetUpSrc& source)
{
    auto* known = soulIn(source);
    auto& soul = known ? *known : pet::petSoul::default_instance();
    return std::tuple(!known, soul.class_(), -int64_t(soul.exp()), -source.count, soul.id());
}

}

void PetFeeding::updateSuipianList()
{
    auto* pets = PetManager::Instance();
    m_sources.clear();
    for (int position = 0; auto* stack = pets->getPetSoulByIdx(position); ++position)
        m_sources.push_back({ .count = stack->count, .petId = int(stack->pet_id) });
    std::ranges::stable_sort(m_sources, {}, worthOf);
    for (int index = 0; auto& source : m_sources)
        source.index = index++;
    m_slots.assign(kFeedingSlots, {});
}

void PetFeeding::clearUpgradeCache()
{
    m_sources.clear();
    m_slots.clear();
}

// The source keeps its place, since slots and cells know it by that.
void PetFeeding::withdrawSouls(int petId)
{
    for (auto& source : m_sources)
        if (source.petId == petId)
            source.count = 0;
    for (auto& slot : m_slots)
        if (slot.petId == petId)
            slot = {};
}

const _stPetUpSrc* PetFeeding::getPetUpSrcByIdx(int source) const
{
    return atIndex(m_sources, source);
}

const _stPetUpSrc* PetFeeding::getSelectPetUpSrcByIdx(int slot) const
{
    return atIndex(m_slots, slot);
}

void PetFeeding::selectBySuipianIdx(int index, Redraw redraw)
{
    auto* source = atIndex(m_sources, index);
    if (!source)
        return;
    for (auto& slot : m_slots) {
        if (slot.count == 0 && source->count > 0) {
            --source->count;
            slot = { 1, index, source->petId };
        }
    }
    tellScreen(*source, redraw);
}

void PetFeeding::unSelectBySuipanIdx(int position, bool redraw)
{
    auto* slot = atIndex(m_slots, position);
    auto* source = slot ? atIndex(m_sources, slot->index) : nullptr;
    if (!source)
        return;
    source->count += std::exchange(*slot, {}).count;
    tellScreen(*source, redraw ? kRedrawBoth : kRedrawNothing);
}

void PetFeeding::onAutoSelectUpSrc()
{
    for (int index = 0; index < getPetSoulSourceCnt() && getPetSoulSelectCnt() < kFeedingSlots; ++index)
        selectBySuipianIdx(index, kRedrawSource);
    tellScreen({}, kRedrawSlots);
}

void PetFeeding::clearSelectSuipian()
{
    std::ranges::fill(m_slots, _stPetUpSrc {});
}

int PetFeeding::getPetSoulSelectCnt() const
{
    return int(std::ranges::count_if(m_slots, [](auto& slot) { return slot.count > 0; }));
}

int PetFeeding::getSelectMatExp() const
{
    double exp = 0;
    for (auto& slot : m_slots)
        if (auto* soul = soulIn(slot))
            exp += soul->exp();
    return clampToInt(exp);
}

bool PetFeeding::isSelectHighLv() const
{
    constexpr int kPreciousClass = 4;
    return std::ranges::any_of(m_slots, [](auto& slot) {
        auto* soul = soulIn(slot);
        return soul && soul->class_() >= kPreciousClass && soul->count() > 0;
    });
}

void PetFeeding::send_ZQCMD_CSC_PET_LEVELUP(int gridId) const
{
    DataPacketFactory::Instance()->send_ZQCMD_CSC_PET_LEVELUP(gridId, m_slots);
}

void PetFeeding::refreshUpScene(bool animate) const
{
    withView<PetFeedingListener>(kPetUpgradeView, [animate](auto& view) {
        view.refreshSelect(animate);
        view.updateDynInfo(animate);
        view.refreshCost(0, true);
    });
}

void PetFeeding::tellScreen(_stPetUpSrc source, Redraw redraw) const
{
    withView<PetFeedingListener>(kPetUpgradeView, [&](auto& view) {
        if (redraw & kRedrawSlots)
            view.refreshSelect(true);
        if (redraw & kRedrawSource)
            view.setSuipianCellCntByIdx(source, source.index);
    });
}

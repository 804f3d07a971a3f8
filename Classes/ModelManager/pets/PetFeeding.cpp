/*
 * Lets the player move souls between stacks and feeding slots, and keeps the screen in step. The
 * stacks are first turned into sorted sources, and a SlotPicker then moves souls between these and
 * the slots. Each selection reports the changed source to the screen, which redraws just the parts
 * asked for. Experience, the check for precious souls and the request to the server are all based
 * on the slots' current content.
 */
#include "ModelManager/pets/PetFeeding.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/pet.pb.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/pets/PetRequests.h"
#include "ModelManager/Power.h"

#include <algorithm>

namespace {

// Returns null for an empty slot.
const pet::petSoul* soulIn(const _stPetUpSrc& food)
{
    return food.count > 0 ? PetManager::Instance()->getPetSoulInfoByPetID(food.petId) : nullptr;
}

// The sort key of a stack of souls. The lowest class comes first, and souls without a table row come last.
auto worthOf(const _stPetUpSrc& source)
{
    // Values are negated to sort them in descending order. Within a class, souls that give more
    // experience come first, then larger stacks: class 1 with 50 experience precedes class 1 with
    // 20, and both precede class 2. The widening to 64 bits keeps the negation from overflowing.
    auto* known = soulIn(source);
    auto& soul = known ? *known : pet::petSoul::default_instance();
    return std::tuple(!known, soul.class_(), -int64_t(soul.exp()), -source.count, soul.id());
}

}

void PetFeeding::updateSuipianList()
{
    auto* pets = PetManager::Instance();
    std::vector<_stPetUpSrc> sources;
    for (int position = 0; auto* stack = pets->getPetSoulByIdx(position); ++position)
        sources.push_back({ .count = stack->count, .petId = int(stack->pet_id) });
    // Sources with equal keys, such as equally large stacks without a table row, keep the order of
    // the player's stacks.
    std::ranges::stable_sort(sources, {}, worthOf);
    m_picker.stock(std::move(sources));
}

const _stPetUpSrc* PetFeeding::getPetUpSrcByIdx(int source) const
{
    return atIndex(m_picker.piles(), source);
}

const _stPetUpSrc* PetFeeding::getSelectPetUpSrcByIdx(int slot) const
{
    return atIndex(m_picker.slots(), slot);
}

void PetFeeding::selectBySuipianIdx(int index, Redraw redraw)
{
    // If the picker returns null, there's nothing to redraw and the screen isn't told.
    if (auto* source = m_picker.fillFrom(index))
        tellScreen(*source, redraw);
}

void PetFeeding::unSelectBySuipanIdx(int slot, bool redraw)
{
    if (auto* source = m_picker.putBack(slot))
        tellScreen(*source, redraw ? kRedrawBoth : kRedrawNothing);
}

void PetFeeding::onAutoSelectUpSrc()
{
    // Each source that was used is redrawn by itself, but the slots only once at the end. That
    // last call can pass an empty source, because `kRedrawSlots` doesn't look at it.
    m_picker.fillFromFirst([this](auto& source) { tellScreen(source, kRedrawSource); });
    tellScreen({}, kRedrawSlots);
}

int PetFeeding::getSelectMatExp() const
{
    // The sum is kept as a double because it can exceed an int: three souls of 1,000,000,000 make
    // 3,000,000,000, above the limit of 2,147,483,647.
    double exp = 0;
    for (auto& slot : m_picker.slots())
        if (auto* soul = soulIn(slot))
            exp += soul->exp();
    return clampToInt(exp);
}

bool PetFeeding::isSelectHighLv() const
{
    constexpr int kPreciousClass = 4;
    return std::ranges::any_of(m_picker.slots(), [](auto& slot) {
        auto* soul = soulIn(slot);
        // This count comes from the table and is the number of souls needed to call the pet, not
        // the number in the slot. Empty slots were already ruled out by `soulIn`.
        return soul && soul->class_() >= kPreciousClass && soul->count() > 0;
    });
}

void PetFeeding::send_ZQCMD_CSC_PET_LEVELUP(int gridId) const
{
    DataPacketFactory::send_ZQCMD_CSC_PET_LEVELUP(gridId, m_picker.slots());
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
        // The values of `Redraw` are bits, so `kRedrawBoth`, which is 3, passes both tests.
        if (redraw & kRedrawSlots)
            view.refreshSelect(true);
        if (redraw & kRedrawSource)
            view.setSuipianCellCntByIdx(source, source.index);
    });
}

/*
 * Runs the making of equipment from fragments. updateSuipianListByTag turns the bag's stacks of
 * one quality into piles, and m_picker moves fragments between these piles and the slots. onMix
 * sends the filled slots to the server, and a successful reply empties them and rebuilds the piles
 * from the bag. Changes reach the screen through ComposeView. The spar ids, prices and ratio come
 * from readLocalData, which has to run first.
 */
#include "ModelManager/things/MixManager.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "Model/global.pb.h"
#include "Model/inventory.pb.h"
#include "Model/item.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/ItemManager.h"
#include "ModelManager/things/ThingRequests.h"
#include "network/protocol/ItemMessages.h"

#include <algorithm>

MixManager* MixManager::Instance()
{
    static MixManager manager;
    return &manager;
}

bool MixManager::canSuipianMix(int itemId) const
{
    auto* info = ItemManager::Instance()->getItemInfo(itemId);
    if (!info || info->listtype() != kFragments)
        return false;
    // With 20 needed and a ratio of 0.5, a player who holds 10 fragments needs at least 11 pieces
    // of spar, since 10 + 10 isn't more than 20. With 9 fragments, no amount of spar is enough.
    int64_t held = InventoryManager::Instance()->getItemTotalOverlap(itemId), needed = info->usescriptparam4();
    // A mineral called spar can replace missing fragments. But the player needs more pieces of spar than there are
    // fragments missing, and must have at least the share `m_ratio` of the fragments.
    return held >= needed || (float(held) >= float(needed) * m_ratio && held + getJingshiCnt(info->quality()) > needed);
}

int MixManager::getJingshiCnt(int quality) const
{
    return InventoryManager::Instance()->getItemTotalOverlap(getJingshiID(quality));
}

void MixManager::updateSuipianListByTag(int quality)
{
    m_quality = quality;
    std::vector<_stEquipSource> piles;
    auto* bag = InventoryManager::Instance();
    // This overwrites the sorted list that all screens share, so a screen that was showing another
    // selection has to sort again.
    bag->filterItemByListType(kFragments);
    for (int row = 0; row < bag->getsortItemCount(); ++row) {
        // Neither this pointer nor the static data below is checked for null. That relies on the
        // list having been sorted just now, and on the sorting leaving out unknown items.
        auto& stack = *bag->getsortedItem(row);
        if (int(bag->getItemStaticDataById(stack.itemid())->quality()) == quality)
            piles.push_back({ int(stack.gridid()), int(stack.itemid()), int(stack.overlap()) });
    }
    m_picker.stock(std::move(piles));
}

// m_results isn't reset, because the screen itself takes out the ids that it has shown.
void MixManager::clearAll()
{
    m_type = kMixEquipment;
    m_quality = 0;
    ReleaseData();
}

const _stEquipSource* MixManager::getEquipSuipianSourceByIdx(int pile) const
{
    return atIndex(m_picker.piles(), pile);
}

const _stEquipSource* MixManager::getSelectEquipSuipianByIdx(int slot) const
{
    return atIndex(m_picker.slots(), slot);
}

const _stEquipSource* MixManager::getSelectBySuipianIdx(int pile) const
{
    // An empty slot has index 0, just like a slot filled from pile 0. Without the check of the
    // count, an empty slot would match pile 0.
    return firstWhere(m_picker.slots(), [pile](auto& slot) { return slot.count > 0 && slot.index == pile; });
}

int MixManager::getSelectCnt() const
{
    return m_type == kMixEquipment ? m_picker.filled() : 0;
}

void MixManager::selectBySuipianIdx(int pile, int redraw)
{
    if (auto* source = m_picker.fillFrom(pile))
        show(*source, redraw);
}

void MixManager::unSelectBySuipanIdx(int slot, bool redraw)
{
    if (auto* source = m_picker.putBack(slot); source && redraw)
        show(*source, kRedrawSlots | kRedrawPile);
}

// The pile is passed by value, so it stays intact even if a callback of the view changes the piles
// in the meantime.
void MixManager::show(_stEquipSource pile, int redraw) const
{
    withView<ComposeView>(kComposeView, [&](auto& view) {
        if (redraw & kRedrawSlots)
            view.refreshSelect(true);
        if (redraw & kRedrawPile)
            view.setSuipianCellCntByIdx(pile, pile.index);
    });
}

void MixManager::onAuto()
{
    if (m_type != kMixEquipment)
        return;
    // The callback redraws the count of a pile, while the slots are redrawn just once, at the end.
    // The empty pile passed there is never read, as kRedrawPile isn't set.
    m_picker.fillFromFirst([this](auto& pile) { show(pile, kRedrawPile); });
    show({}, kRedrawSlots);
}

void MixManager::onMix()
{
    if (m_type != kMixEquipment)
        return;
    if (int filled = getSelectCnt(); filled < kSlots)
        ZQTipManager::Instance()->ShowConfrimDialog(filled == 0 ? kTextChooseFragments : kTextChooseMoreFragments);
    else
        DataPacketFactory::Send_ZQCMD_CSC_EQUIP_PIECE_COMPOSE(m_quality, m_picker.slots());
}

void MixManager::parseZQCMD_CSC_EQUIP_PIECE_COMPOSE(const CProto::ZQCMD_CSC_EQUIP_PIECE_COMPOSESC& reply)
{
    // After a failure the slots keep their fragments, so the player can try again without choosing
    // anew.
    if (reply.result != 0)
        return;
    // Emptying the slots doesn't give the fragments back to the piles. The rebuilding that follows
    // sets the piles from the bag, so the order matters.
    clearSelectSuipian();
    updateSuipianListByTag(m_quality);
    // Set before the view is told, so that the new id is there when the animation starts. Ids that
    // the screen hasn't taken out yet are replaced.
    m_results = { int(reply.equip_id) };
    withView<ComposeView>(kComposeView, [](auto& view) {
        view.playMixSucAni();
        view.refreshSuipianList();
    });
}

void MixManager::refreshMainScene(bool all)
{
    withView<ComposeView>(kComposeView, [&](auto& view) {
        view.refreshSelect(all);
        // The price is only sent once all slots are filled. It's 0 for qualities other than 4 and
        // 5.
        if (int cost = getComposeCost(m_quality); getSelectCnt() == kSlots)
            view.refreshCost(cost, Character::Instance()->getSilver() >= cost);
    });
}

int MixManager::readLocalData()
{
    auto* record = GlobalManager::Instance()->getGlobalRecordByID(19);
    // Each value has its own fallback, so a missing record or one that is too short still gives
    // usable terms.
    auto value = [record](int index, int fallback) {
        return record && index < record->intvalue_size() ? record->intvalue(index) : fallback;
    };
    m_purple = { .spar = value(0, 4415001), .cost = value(2, 1000) };
    m_gold = { .spar = value(1, 4415002), .cost = value(3, 3000) };
    // Stored as a percentage: 50 becomes 0.5.
    m_ratio = float(value(4, 50)) / 100;
    return 0;
}

// The terms and the ratio must survive this, because clearAll also calls it and only readLocalData
// sets them.
void MixManager::ReleaseData()
{
    m_picker = {};
}

/*
 * Carries out what the player chooses to do with a thing in the bag. Each action first checks what
 * it needs on the client, then either opens a popup or sends a request to the server. A popup gets
 * only its view id, so the slot or skill index is left in a shared manager before it opens. Both
 * ways of using an item end in sendUse, but `use` may first ask about spar.
 */
#include "GameUI/Bag/BagActions.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/UnlessChanged.h"
#include "Framework/ViewIds.h"
#include "GameUI/Bag/BagSceneList.h"
#include "Model/equip.pb.h"
#include "Model/inventory.pb.h"
#include "Model/item.pb.h"
#include "Model/skill.dynamic.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/pets/PetRequests.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/ItemManager.h"
#include "ModelManager/things/MixManager.h"
#include "ModelManager/things/ThingRequests.h"

namespace {

// `refine` turns away equipment below this quality with a tip; quality 4 itself is accepted.
constexpr unsigned kLowestRefinedQuality = 4;

void openInPlaceOf(unsigned leaving, unsigned viewId)
{
    if (leaving)
        CGame::Instance()->ClosePopup(leaving);
    CGame::Instance()->ShowPopup(viewId);
}

// The bag screen must know the slot before the request goes out, because the refresh that follows
// a reply measures the row's old place from it.
void sendUse(int gridId, int count)
{
    withView<BagSceneList>(kBagView, [=](auto& bag) { bag.cacheOptCellOffPosBefore(gridId); });
    DataPacketFactory::SendItemUse(gridId, count);
}

// Expects `owned` to be less than the required number. One spar replaces one missing fragment, but
// a share of the fragments must be real. With 10 needed and a ratio of 0.5, owning 6 leads to an
// offer if there are at least 4 spars. Owning 4 only brings up the rule, which names 5 as the most
// that spar can replace, however many spars there are.
void offerSpar(int gridId, const item::iteminfo& fragment, int owned)
{
    auto* mix = MixManager::Instance();
    auto* spar = ItemManager::Instance()->getItemInfo(mix->getJingshiID(int(fragment.quality())));
    if (!spar)
        return Screen::tip(kTextTooFewFragments);
    const int needed = int(fragment.usescriptparam4()), missing = needed - owned;
    const int spars = mix->getJingshiCnt(int(fragment.quality()));
    const float realShare = mix->getJingshiRatio();
    if (float(owned) < float(needed) * realShare || spars < missing)
        return ZQTipManager::Instance()->ShowConfrimDialog(
            StringManager::Format(kTextSparRule, spar->name(), spars, int(float(needed) * (1 - realShare))));

    // Returns which item is in the slot, and how many fragments the player owns. If either changes while the dialog is
    // open, a "Yes" no longer has an effect.
    auto fragments = [gridId, id = int(fragment.id())] {
        auto* there = InventoryManager::Instance()->getItemStaticInfoByGridId(gridId);
        return std::pair(there, InventoryManager::Instance()->getItemTotalOverlap(id));
    };
    // The request sent after "Yes" is the same as for a full set of fragments: the slot and a
    // count of 1. It doesn't mention the spars.
    withView<Screen>(kBagView, [&](Screen& bag) {
        bag.ask({ .text = StringManager::Format(kTextSparOffer, missing, spar->name(), spar->name(), spars),
            .left = { kTextYes, unlessChanged(fragments, [gridId] { sendUse(gridId, 1); }) },
            .right = { kTextCancel } });
    });
}

}

void BagActions::strengthen(int gridId, unsigned leaving)
{
    auto* bag = InventoryManager::Instance();
    if (!ButtonManager::Instance()->isOpened(kStrengtheningFeature, true) || !bag->getEquipDynamicDataByGridId(gridId))
        return;
    // Must be stored before the popup opens, as the view id alone doesn't tell which piece is
    // meant.
    bag->setStrengthenGridId(gridId);
    openInPlaceOf(leaving, kStrengthenView);
}

void BagActions::refine(int gridId, unsigned leaving)
{
    auto* piece = InventoryManager::Instance()->getEquipDynamicDataByGridId(gridId);
    if (!ButtonManager::Instance()->isOpened(kRefiningFeature, true) || !piece)
        return;
    auto* info = EquipManager::Instance()->getEquipInfo(int(piece->itemid()));
    if (!info || info->quality() < kLowestRefinedQuality)
        return Screen::tip(kTextTooPlainToRefine);
    EquipManager::Instance()->setcurEquipGridID(gridId);
    openInPlaceOf(leaving, kRefineView);
}

void BagActions::upgradeSkill(int skillIndex)
{
    auto* skills = SkillManager::Instance();
    auto* own = skills->getSkillDataByDynamicIndex(skillIndex);
    // `info` is null both if the skill is gone and if its static data isn't found, so the one
    // check below covers both before checkSkillUpgrade gets the pointers.
    auto* info = own ? skills->getSkillInfoById(own->id()) : nullptr;
    if (!ButtonManager::Instance()->isOpened(kSkillUpgradeFeature, true) || !info
        || !skills->checkSkillUpgrade(own, info))
        return;
    skills->setSkillUpgradeData({ .skillIndex = skillIndex });
    CGame::Instance()->ShowPopup(kSkillUpgradeView);
}

void BagActions::wear(int gridId, FormationSeat seat)
{
    BattleArrayManager::Instance()->setChangedSeat(seat); // when the server has replied, the new piece shines there
    DataPacketFactory::SendEquipChangeData(gridId, 1, seat.column, seat.role);
}

void BagActions::wearSkill(int skillIndex, FormationSeat seat)
{
    // The whole seat is remembered, but the request carries only its column; for equipment, the
    // role is sent as well.
    BattleArrayManager::Instance()->setChangedSeat(seat);
    DataPacketFactory::SendEquipSkill(seat.column, skillIndex);
}

void BagActions::use(int gridId)
{
    auto* bag = InventoryManager::Instance();
    auto* info = bag->getItemStaticInfoByGridId(gridId);
    if (!info)
        return;
    // Counts by item id, not by slot. If 10 fragments are needed, owning 7 leads to the spar offer
    // and owning 10 sends the request at once.
    const int owned = bag->getItemTotalOverlap(int(info->id()));
    if (info->listtype() == kFragments && owned < int(info->usescriptparam4()))
        offerSpar(gridId, *info, owned);
    else
        sendUse(gridId, 1);
}

void BagActions::useBatch(int gridId)
{
    // Fragments get no spar offer here, unlike in `use`.
    if (InventoryManager::Instance()->getItemDynamicDataByGridId(gridId))
        sendUse(gridId, kBatch);
}

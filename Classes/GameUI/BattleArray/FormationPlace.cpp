/*
 * Reads and edits one column's fighting general or assist through the shared managers, keeping no
 * state of its own beyond the column and role. The show functions look up the general and the bag
 * slots of the worn pieces, then fill the nodes of the given scene file. The functions by which
 * the player picks a general or equipment first call beginChange(), which records this place in
 * the BattleArrayManager. showEquipment() later uses that record to decide which slots to mark as
 * new.
 */
#include "GameUI/BattleArray/FormationPlace.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/SceneOwner.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/ExpBar.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/SlotFrame.h"
#include "Model/battleArray.pb.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/ThingRequests.h"

using namespace engine;

int FormationPlace::generalId() const
{
    auto* record = BattleArrayManager::Instance()->getNewBattleGeneral(column);
    if (!record)
        return -1;
    return role == kAssistGeneral ? record->assistindex() : record->generalindex();
}

int FormationPlace::wornGrid(int slot) const
{
    auto* record = BattleArrayManager::Instance()->getNewBattleGeneral(column);
    if (!record)
        return -1;
    // Both roles share one record per column, so the role alone decides which of its two equipment
    // lists is read.
    return (role == kAssistGeneral ? record->assistgeneralequip(slot) : record->fightgeneralequip(slot)).index();
}

bool FormationPlace::couldWearBetter() const
{
    auto* formation = BattleArrayManager::Instance();
    // The manager's suggestion names only a column, and it counts for the fighting general there.
    // An assist therefore gets false even in the suggested column.
    return role == kFightingGeneral && formation->bBattleArrayEquipGuid()
        && formation->battleArrayEquipGuid_ColumIndex() == column;
}

bool FormationPlace::isBeingChanged() const
{
    return BattleArrayManager::Instance()->getChangedSeat() == *this;
}

void FormationPlace::showPortrait(ZQCCBNode& file, const PortraitMembers& members) const
{
    auto* own = GeneralManager::Instance()->getGeneralDataByID(generalId());
    // A place without an own general is drawn with practice 0 and, in showExperience(), with level
    // 0 and an empty bar.
    showPortraitOf(file, members, generalId(), own ? own->practice_level() : 0);
    showExperience(file, members);
}

void FormationPlace::showExperience(ZQCCBNode& file, const PortraitMembers& members) const
{
    auto* own = GeneralManager::Instance()->getGeneralDataByID(generalId());
    file.setLableTTF(members.level, levelText(own ? own->level() : 0));
    ExpBar::show(file, members.expBar, members.exp, own ? own->exp() : 0, own ? own->exp_max() : 0);
    // Must come after ExpBar::show(), which is given the same label. An empty place then has no
    // numbers beside its bar.
    if (!own)
        file.setLableTTF(members.exp, "");
}

// In a column without a fighting general, the assist can't have equipment either, so all slots are shown empty.
void FormationPlace::showEquipment(ZQCCBNode& file, const char* holderFormat, bool locked) const
{
    auto* formation = BattleArrayManager::Instance();
    // The test asks for the column's fighting general even if this place is the assist.
    const bool inUse = !locked && formation->getNewBattleGeneralId(column) >= 0;
    for (int slot = 0; slot < kEquipSlots; ++slot) {
        const int grid = inUse ? wornGrid(slot) : -1;
        // Slots count from 0 here but from 1 in the scene files, so slot 0 with a format such as
        // "equip%d" is looked for in "equip1".
        auto& frame = SlotFrame::in(file, format(holderFormat, slot + 1)).showWorn(slot, grid);
        frame.setLocked(locked);
        // The change flags exist once for the whole formation, not per place. Without
        // isBeingChanged(), the same slot would be marked in other columns too.
        frame.setNew(grid >= 0 && formation->m_equipChanged[size_t(slot)] && isBeingChanged());
    }
}

void FormationPlace::beginChange() const
{
    // The flags are kept while the player goes on changing the same place, so several new pieces
    // can be marked together. The check must precede setChangedSeat(), after which this place
    // would already count as the changed one.
    if (!isBeingChanged())
        BattleArrayManager::Instance()->resetEquipSkillChangeFlag();
    BattleArrayManager::Instance()->setChangedSeat(*this);
}

void FormationPlace::pickGeneral() const
{
    beginChange();
    GeneralManager::Instance()->setGenerallistType(kDetailFromFormation, kDetailOfGeneral);
    CGame::Instance()->ShowPopup(kGeneralsView);
}

void FormationPlace::openEquipment(int slot) const
{
    beginChange();
    auto* bag = InventoryManager::Instance();
    const int grid = wornGrid(slot);
    // Nothing opens without a general, or if the bag has no data for the worn piece. The place is
    // still recorded as the changed one.
    if (generalId() < 0 || (grid >= 0 && !bag->getEquipDynamicDataByGridId(grid)))
        return;
    bag->setBagListData({ BagListData::kPickEquipment, slot, kBagEquipment });
    if (grid < 0)
        CGame::Instance()->ShowPopup(kBagView);
    else
        EquipManager::Instance()->showMyEquipDetailView(grid);
}

void FormationPlace::wearBest() const
{
    beginChange();
    if (generalId() < 0)
        return;
    auto* bag = InventoryManager::Instance();
    std::vector<int> better;
    // getBestEquipGridId() takes slot numbers from 1 and gives a negative result for a slot to be
    // left alone. The list therefore holds just the pieces to put on, and can be shorter than the
    // number of slots.
    for (int slot = 0; slot < kEquipSlots; ++slot)
        if (int grid = bag->getBestEquipGridId(slot + 1, role == kAssistGeneral, column, wornGrid(slot)); grid >= 0)
            better.push_back(grid);
    if (better.empty())
        return SceneOwnerBase::tip(kTextNothingBetter);
    DataPacketFactory::SendEquipChangeBatch(better, column, role);
}

void FormationPlace::openLevelUp() const
{
    if (generalId() < 0)
        return;
    GeneralManager::Instance()->setGeneralDetailData(generalId(), kDetailOfGeneral, kDetailFromFormation);
    CGame::Instance()->ShowPopup(kLevelUpItemView);
}

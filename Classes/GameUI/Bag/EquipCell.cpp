/*
 * Fills one row with equipment, a stack of items or a skill, and connects its buttons. show()
 * first arranges the members for the kind. Then one of the three setters looks up the thing by its
 * row in the sorted bag, draws it through BagParts and passes its buttons to offer(). The presses
 * that wear, improve or use a thing capture its bag slot or skill index instead of its row,
 * because rows shift when the bag is sorted again. A setter that finds no data returns false,
 * which hides the whole cell.
 */
#include "GameUI/Bag/EquipCell.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/PendingPushes.h"
#include "Framework/ViewIds.h"
#include "GameUI/Bag/BagActions.h"
#include "GameUI/Bag/BagParts.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/EquipValue.h"
#include "GameUI/common/Placeholders.h"
#include "Model/inventory.pb.h"
#include "Model/item.pb.h"
#include "Model/skill.dynamic.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/ListManager.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/ItemManager.h"
#include "ModelManager/things/MixManager.h"

using namespace engine;

namespace {

// offer() shows no button for an empty caption, so a hidden feature takes its button with it.
DisplayText unlessHidden(int feature, int caption)
{
    return ButtonManager::Instance()->isNeedHidden(feature) ? "" : StringManager::GetString(caption);
}

void pickForSelection(int row)
{
    ListManager::Instance()->selectCell(row);
    CGame::Instance()->ClosePopup(kSelectionView);
}

}

bool EquipCell::init()
{
    if (!loadScene(BagParts::kPieceRowFile))
        return false;
    scene()->setChildVisible("selectedbtn", false);
    // The red dot is put in once per cell. Filling a row then merely switches the badge on or off.
    fillPlaceholder(*scene(), "badge", NoticeManager::createTagByType(kRedDot));
    return true;
}

void EquipCell::show(BAGITEMTYPE kind, int row, int mode, FormationSeat seat)
{
    // This has to come before the setters. It hides the optional members that the cell's former
    // thing may have left visible, and the setters then show what the new thing needs. In the
    // opposite order, it would hide the badge that setItemInfo() has just shown.
    arrangeFor(kind);
    scene()->setVisible(kind == kBagEquipment ? setEquipInfo(row, mode, seat)
            : kind == kBagItems               ? setItemInfo(row)
                                              : setSkillInfo(row, mode, seat));
}

// Equipment shows its rating and value in the place where items and skills show their description.
void EquipCell::arrangeFor(BAGITEMTYPE kind)
{
    const bool isPiece = kind == kBagEquipment;
    auto& row = *scene();
    for (auto* member : { "badge", "duan_img", "chong_num", "styleimg", "suipianNode" })
        row.setChildVisible(member, false);
    row.setChildVisible("pingjiNode", isPiece);
    row.setChildVisible("num_node", kind == kBagItems);
    row.setChildVisible("xinxibg", isPiece);
    row.setChildPosX("fight_num", isPiece ? -3 : -161);
}

bool EquipCell::setEquipInfo(int row, int mode, FormationSeat seat)
{
    auto* piece = InventoryManager::Instance()->getsortedItem(row);
    // The bag holds the player's own data of the piece, while the EquipManager holds the
    // definition shared by all pieces with this item id. The row needs both, so it stays empty if
    // either is missing.
    auto* info = piece ? EquipManager::Instance()->getEquipInfo(int(piece->itemid())) : nullptr;
    if (!info)
        return false;
    BagParts::showPiece(*scene(), *piece, *info);
    showOrHide(*scene(), "ownerlabel", wearerText(*piece));

    // The presses keep these two numbers rather than `piece`, since the bag's data may have
    // changed by the time of a press.
    const int grid = int(piece->gridid()), id = int(piece->itemid());
    bind("detail", [=] {
        if (mode == BagListData::kPickEquipment)
            EquipManager::Instance()->showEquipOriginDetailView(id);
        else
            EquipManager::Instance()->showMyEquipDetailView(grid);
    });
    // A player who is picking gets a single "Choose" button. In any other mode, the row offers to
    // strengthen and to refine, each as long as its feature isn't hidden.
    if (mode == BagListData::kPickEquipment)
        offer({ kTextChoose, [=] { BagActions::wear(grid, seat); }, ButtonLook::Gold }, {});
    else if (mode == BagListData::kFromSelection)
        offer({ kTextChoose, [=] { pickForSelection(row); }, ButtonLook::Gold }, {});
    else
        offer({ unlessHidden(kStrengtheningFeature, kTextStrengthen), [=] { BagActions::strengthen(grid); },
                  ButtonLook::Gold },
            { unlessHidden(kRefiningFeature, kTextRefine), [=] { BagActions::refine(grid); } });
    return true;
}

bool EquipCell::setItemInfo(int row)
{
    constexpr int kSecondsADay = 86400;
    auto* stack = InventoryManager::Instance()->getsortedItem(row);
    auto* info = stack ? ItemManager::Instance()->getItemInfo(int(stack->itemid())) : nullptr;
    if (!info)
        return false;
    const int grid = int(stack->gridid()), id = int(info->id());
    BagParts::showStack(*scene(), *stack, *info);
    BagParts::showFact(*scene(), "fight_num", info->shortdesc());
    // A stack of fragments gets the red dot if the MixManager says that it can be composed.
    scene()->setChildVisible("badge", info->listtype() == kFragments && MixManager::Instance()->canSuipianMix(id));
    // The division drops the rest: 100000 seconds left show as "1day", and less than a day shows
    // as "0day". A stack whose timeoutvalue is 0 gets an empty text.
    showOrHide(*scene(), "ownerlabel",
        stack->timeoutvalue() ? format("%dday", BagParts::secondsLeft(*info) / kSecondsADay) : "");

    bind("detail", [=] { ItemManager::Instance()->showItemDetailView(id, false); });
    // Using a batch takes both flags of the item and a stack of at least BagActions::kBatch.
    const bool inBatches = info->canuse() && info->canusebatch() && int(stack->overlap()) >= BagActions::kBatch;
    // After an item was used, its slot may already hold another one. The server pushes this after its reply.
    const bool isCurrent = !isPushPending(ZQCMD_SC_USERBAG_SYN);
    // An item that can't be used has an empty caption, so it gets no button. If the push is still
    // pending when the row is filled, the buttons are visible but disabled, so that a quick second
    // press can't use whatever has moved into the slot.
    offer({ info->canuse() ? info->usetype() : "", [=] { BagActions::use(grid); }, ButtonLook::Gold, isCurrent },
        { inBatches ? info->usebatchstr() : "", [=] { BagActions::useBatch(grid); }, ButtonLook::Jade, isCurrent });
    return true;
}

bool EquipCell::setSkillInfo(int row, int mode, FormationSeat seat)
{
    auto* skills = SkillManager::Instance();
    auto* own = skills->getSortedSkillByIndex(row);
    auto* info = own ? skills->getSkillInfoById(own->id()) : nullptr;
    if (!info)
        return false;
    // `index` stands for the player's own skill with its level, and `id` for the definition. While
    // picking, the details are opened by `id`, otherwise by `index`.
    const int index = own->index(), id = own->id();
    BagParts::showSkill(*scene(), *info, "chong_num");
    BagParts::showLevel(*scene(), own->level());
    BagParts::showFact(*scene(), "fight_num", skills->getSkillShortDesAttPlus(info->shortdesc(), kSkillOfBag, index));
    showOrHide(*scene(), "ownerlabel", skillUserText(own->battlearray_index()));

    if (mode == BagListData::kPickSkill) {
        bind("detail", [=] { skills->showSkillOriginDataView(id); });
        offer({ kTextChoose, [=] { BagActions::wearSkill(index, seat); }, ButtonLook::Gold }, {});
    } else {
        bind("detail", [=] { skills->showMySkillDataView(index); });
        offer({ unlessHidden(kSkillUpgradeFeature, kTextUpgrade), [=] { BagActions::upgradeSkill(index); },
                  ButtonLook::Gold },
            {});
    }
    return true;
}

// Two buttons are placed one above the other, with enough distance that a finger doesn't hit both. A single button is
// centred.
void EquipCell::offer(const Offer& first, const Offer& second)
{
    // This goes by the captions, not by `enabled`, so a disabled button still takes up its place.
    const bool both = !first.caption.str().empty() && !second.caption.str().empty();
    auto show = [&](const char* holder, const Offer& offered, float y) {
        scene()->setChildVisible(holder, !offered.caption.str().empty());
        if (offered.caption.str().empty())
            return;
        // With two captions, the holders go to 33 and -33. With one, its holder goes to 0,
        // whichever of the two it is. The position is set on each call because the cell may have
        // shown a different number of buttons before.
        scene()->setChildPosY(holder, both ? y : 0);
        auto& button = placeButton(holder, kRowButton, offered.caption, offered.action, offered.look);
        button.setBtnSwallEvent(kRowButton.button, false);
        button.setBtnEnable(kRowButton.button, offered.enabled);
    };
    show("strengthen", first, 33);
    show("lianqi", second, -33);
}

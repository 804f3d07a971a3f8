/*
 * Draws the rows of the sale list. A table indexed by the kind pairs each scene file with the
 * function that fills it, so a file loaded by fileOf() fits the function that show() calls for the
 * same kind. Each function looks up the thing and its definition, draws them through BagParts and
 * returns the key by which the sale screen ticks the thing.
 */
#include "GameUI/Bag/SaleRows.h"

#include "Base/TextIds.h"
#include "Extensions/ZQCCBNode.h"
#include "GameUI/Bag/BagParts.h"
#include "GameUI/common/Arrange.h"
#include "Model/inventory.pb.h"
#include "Model/item.pb.h"
#include "Model/skill.dynamic.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/ItemManager.h"
#include "ModelManager/things/SoldManager.h"

namespace {

std::optional<int> setEquipSoldInfo(ZQCCBNode& file, int row)
{
    auto* piece = SoldManager::Instance()->getSoldItem(row);
    auto* info = piece ? EquipManager::Instance()->getEquipInfo(int(piece->itemid())) : nullptr;
    // Checked before anything is drawn, so that a missing thing leaves the row's file untouched.
    if (!info)
        return {};
    BagParts::showPiece(file, *piece, *info);
    return piece->gridid();
}

std::optional<int> setItemSoldInfo(ZQCCBNode& file, int row)
{
    constexpr int kSecondsAnHour = 3600;
    auto* stack = SoldManager::Instance()->getSoldItem(row);
    auto* info = stack ? ItemManager::Instance()->getItemInfo(int(stack->itemid())) : nullptr;
    if (!info)
        return {};
    BagParts::showStack(file, *stack, *info);
    BagParts::showFact(file, "des_str", info->shortdesc());
    // Counts full hours: 7000 seconds left give 1, and 3599 give 0.
    const auto hours = BagParts::secondsLeft(*info) / kSecondsAnHour;
    showOrHide(file, "time_str", stack->timeoutvalue() ? StringManager::Format(kTextHoursLeft, hours) : "");
    return stack->gridid();
}

std::optional<int> setSkillSoldInfo(ZQCCBNode& file, int row)
{
    auto* skills = SkillManager::Instance();
    auto* own = SoldManager::Instance()->getSoldSkill(row);
    auto* info = own ? skills->getSkillInfoById(own->id()) : nullptr;
    if (!info)
        return {};
    BagParts::showSkill(file, *info, "prop_type");
    BagParts::showLevel(file, own->level());
    BagParts::showFact(file, "des_str", skills->getSkillShortDesAttPlus(info->shortdesc(), kSkillOfBag, own->index()));
    // The index stands for the player's own skill, whereas the id stands for its definition and
    // says nothing about which one to sell.
    return own->index();
}

// The entries must keep the order of the enum. The index isn't checked, so callers have to pass
// one of these three kinds.
constexpr struct {
    const char* file;
    std::optional<int> (*show)(ZQCCBNode&, int row);
} kSaleRows[] = {
    // Indexed by BAGITEMTYPE.
    { BagParts::kPieceRowFile, setEquipSoldInfo },
    { "publish/Common/UI/liebiao_daoju_list.ccbi", setItemSoldInfo },
    { "publish/Common/UI/liebiao_jineng_list.ccbi", setSkillSoldInfo },
};

}

const char* SaleRows::fileOf(BAGITEMTYPE kind)
{
    return kSaleRows[kind].file;
}

std::optional<int> SaleRows::show(ZQCCBNode& file, BAGITEMTYPE kind, int row)
{
    return kSaleRows[kind].show(file, row);
}

/*
 * Lists equipment, items or skills for sale and sends the ticked ones to the server in one
 * request. `m_ticked` connects the parts: the rows draw their ticks from it, the total is summed
 * from it, and the sale sends it. Selling leaves the ticks as they are. They go when the server
 * pushes the changed bag or skills, which makes refresh() sort the list, drop ticks, and update
 * the total and the rows.
 */
#include "GameUI/Bag/ItemSoldScene.h"

#include "Base/AudioManager.h"
#include "Base/TextIds.h"
#include "Framework/Reconnect.h"
#include "GameUI/Bag/BagParts.h"
#include "GameUI/Bag/SaleRows.h"
#include "Model/equip.pb.h"
#include "Model/inventory.pb.h"
#include "Model/item.pb.h"
#include "ModelManager/pets/PetRequests.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/ItemManager.h"
#include "ModelManager/things/SoldManager.h"
#include "ModelManager/things/ThingRequests.h"
#include "network/protocol/ServerCommand.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr size_t kMostSoldAtOnce = 30;
constexpr unsigned kLowestQualityWithReturns = 4;

// Gives a line such as "Iron*3" with a line break at its end, because the text about fragments
// follows it in the message. It's empty if the type has no rule, the material is unknown or the
// count is 0.
std::string returnedMaterial(const inventory::inventoryitem& piece, const equip::equipinfo& info)
{
    auto* equipment = EquipManager::Instance();
    auto* rule = equipment->getEquipSoldReturnMaterial(int(info.type()));
    auto* material = rule ? ItemManager::Instance()->getItemInfo(int(rule->materialid())) : nullptr;
    const int count = equipment->getSoldMaterialCount(info, int(piece.equipgradelevel()), piece.equipgradespirit());
    return material && count > 0 ? format("%s*%d\n", material->name(), count) : "";
}

// The word for "fragment" is added just for items listed as fragments. Without an item or a count,
// the text is empty, and the message leaves this part out.
std::string returnedFragments(const equip::equipinfo& info)
{
    auto* item = ItemManager::Instance()->getItemInfo(int(info.returnfragid()));
    if (!item || info.returnfragcnt() == 0)
        return "";
    return format("%s%s*%d", item->name(),
        item->listtype() == kFragments ? StringManager::GetString(kTextFragment) : "", info.returnfragcnt());
}

}

bool ItemSoldScene::init()
{
    if (!loadScene(BagParts::kFrameFile))
        return false;
    m_kind = SoldManager::Instance()->getItemSoldType();
    // The frame is shared with the bag, so the parts that a sale doesn't use are hidden.
    for (auto* ofTheBag : { "general_list", "salenode" })
        scene()->setChildVisible(ofTheBag, false);
    scene()->setLableBMFont("titlename", BagParts::nameOf(m_kind));
    scene()->setLableTTF("zerostr", kTextNothingToSell);
    bind({ { "backbtn", &Screen::close }, { "salebtn", &ItemSoldScene::onSaleClicked } });
    listen({ ZQCMD_CSC_USERINFO_SYN }, [this] { BagParts::showMoney(*scene()); });
    listen({ ZQCMD_SC_USERBAG_SYN, ZQCMD_CSC_SKILL_DATA }, &Screen::refresh);
    // If a reconnect cuts off a sale, the player can't tell whether it went through. The ticks are
    // dropped, so that another press doesn't send the same things again, and the hint replaces the
    // total.
    assumeDoneOnReconnect(*this, { ZQCMD_CSC_ITEM_OPER, ZQCMD_CSC_SKILL_SOLD }, [this] {
        m_ticked.clear();
        showTotal(false);
    });
    return true;
}

void ItemSoldScene::refresh()
{
    // Sorting comes first, so that the check of the ticks, the count and the rows all work on the
    // SoldManager's current list.
    auto* sale = SoldManager::Instance();
    switch (m_kind) {
    case kBagEquipment: sale->sortSoldEquips(); break;
    case kBagItems: sale->sortSoldItems(); break;
    case kBagSkills: sale->sortSoldSkills(); break;
    }
    // Usually this clears all ticks. After a reconnect, when the server sends the same data again, it clears only the
    // ticks of things that no longer exist.
    std::erase_if(m_ticked, [=](int key) { return !isResyncing() || !sale->offers(key); });
    // This has to follow the removal of ticks, or the total would still include things that are no
    // longer ticked.
    refreshSoldMoney();
    BagParts::showMoney(*scene());
    BagParts::showCount(*scene(), m_kind, rowCount());
    // The first refresh creates the table. Later ones find its data source and just reload it.
    if (node<TableView>("selllist").getDataSource())
        return reloadList("selllist");
    showList<SceneCell>("selllist",
        { .file = SaleRows::fileOf(m_kind),
            .cellSize = { BagParts::kRowWidth, BagParts::kRowHeight },
            .order = TableView::BottomUp,
            .count = [this] { return rowCount(); },
            .fill = [this](SceneCell& cell, int row) { fill(cell, row); },
            .ifEmpty = &node("zerostr") });
}

int ItemSoldScene::rowCount() const
{
    // Equipment and items share one list in the SoldManager, while skills have their own.
    auto* sale = SoldManager::Instance();
    return m_kind == kBagSkills ? sale->getSoldSkillItemCount() : sale->getSoldItemCount();
}

void ItemSoldScene::fill(SceneCell& cell, int row)
{
    // Draws the row and returns the key by which the thing is ticked. A thing that no longer
    // exists has no key, and its row is hidden.
    const auto key = SaleRows::show(*cell.scene(), m_kind, row);
    cell.scene()->setVisible(key.has_value());
    if (!key)
        return;
    auto showTick = [this, &cell, key] { cell.node<Control>("selectedbtn").setHighlighted(isTicked(*key)); };
    showTick();
    // The press keeps the key and not the row. It reads the tick again instead of flipping it,
    // because onSellCheckClicked() refuses a new tick when the limit is reached.
    auto toggle = [=, this] {
        onSellCheckClicked(*key);
        showTick();
    };
    cell.bind("selectedbtn", toggle, kTouchUp);
}

bool ItemSoldScene::isTicked(int key) const
{
    return std::ranges::count(m_ticked, key) > 0;
}

void ItemSoldScene::onSellCheckClicked(int key)
{
    // This is tested before the limit, so that the player can still remove a tick when 30 things
    // are ticked. A 31st thing gets the tip and stays unticked.
    if (isTicked(key)) {
        std::erase(m_ticked, key);
    } else if (m_ticked.size() >= kMostSoldAtOnce) {
        tip(kTextTooManyToSell);
    } else {
        m_ticked.push_back(key);
        if (m_kind == kBagEquipment)
            showRebackMessage(key);
    }
    // The total stays visible even when the last tick is removed, and then shows 0.
    showTotal(true);
    refreshSoldMoney();
}

void ItemSoldScene::showTotal(bool show)
{
    scene()->setChildVisible("rebackTipNode", !show);
    scene()->setChildVisible("soldMoneyNode", show);
}

void ItemSoldScene::refreshSoldMoney()
{
    // The sum of many prices may exceed 32 bits.
    int64_t silver = 0;
    for (int key : m_ticked)
        silver += SoldManager::Instance()->getSalePrice(key);
    scene()->setLableTTF("totalsiliver", silver);
    scene()->setLableTTF("totalcount", m_ticked.size());
}

void ItemSoldScene::showRebackMessage(int gridId)
{
    auto* piece = InventoryManager::Instance()->getEquipDynamicDataByGridId(gridId);
    auto* info = piece ? EquipManager::Instance()->getEquipInfo(int(piece->itemid())) : nullptr;
    // A piece of quality 3 is ticked without a message. The message merely informs: the piece is
    // already ticked, and "OK" is the one answer.
    if (info && info->quality() >= kLowestQualityWithReturns)
        ask({ .text =
                  StringManager::Format(kTextSaleAlsoGives, returnedMaterial(*piece, *info), returnedFragments(*info)),
            .center = { kTextOk } });
}

void ItemSoldScene::onSaleClicked()
{
    AudioManager::Instance()->PlayEffect("chushou");
    // Skills need their own request, since their keys are indexes and not bag slots. For the other
    // two kinds, the flag tells equipment from items.
    if (m_ticked.empty())
        tip(rowCount() == 0 ? kTextNothingToSell : kTextChooseWhatToSell);
    else if (m_kind == kBagSkills)
        DataPacketFactory::SendSkillSold(m_ticked);
    else
        DataPacketFactory::SendEquipSold(m_ticked, m_kind == kBagEquipment);
}

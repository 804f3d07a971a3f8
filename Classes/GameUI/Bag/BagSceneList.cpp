/*
 * Runs the bag's list, both for browsing and for picking something for a formation seat. `init`
 * reads the purpose and the seat from the managers, so they must be set before the screen opens.
 * The sorted rows are held by the managers, not here: sortRows has them rebuilt, and rowCount and
 * the cells then read them by row number. A change of tab or filter goes through showFromStart and
 * returns to the top, while server updates go through refreshAroundUsed, which tries to keep the
 * used item's row in place.
 */
#include "GameUI/Bag/BagSceneList.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "GameUI/Bag/BagParts.h"
#include "GameUI/Bag/EquipCell.h"
#include "Model/battleArray.pb.h"
#include "Model/inventory.pb.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/SoldManager.h"
#include "network/protocol/ServerCommand.h"
#include "network/protocol/SkillMessages.h"

#include <algorithm>

using namespace engine;

namespace {

// The player can open the bag to equip a general in the formation. Returns what this general wears now: the bag slot's
// id for a piece of equipment, or the index of a skill. A negative number means that there's nothing.
int equippedOn(FormationSeat seat, const BagListData& purpose)
{
    auto* formation = BattleArrayManager::Instance();
    if (purpose.mode == BagListData::kPickSkill) {
        auto* place = formation->getBackupBattleGeneral(seat.column);
        // The backup place may be empty; -1 then reads as nothing worn.
        return place ? place->equip_skill() : -1;
    }
    return seat.role == kFightingGeneral ? formation->getBattleGeneralEquipId(purpose.slot, seat.column)
                                         : formation->getYuanhuEquipId(purpose.slot, seat.column);
}

}

bool BagSceneList::init()
{
    if (!loadScene(BagParts::kFrameFile))
        return false;
    m_music = "zhujiemian";
    m_purpose = InventoryManager::Instance()->getBagListData();
    m_seat = BattleArrayManager::Instance()->getChangedSeat();
    // A tab outside the range is moved to the nearest valid one, because the tab later serves as
    // an index for captions and icons.
    m_tab = BAGITEMTYPE(std::clamp<int>(m_purpose.tab, kBagEquipment, kBagSkills));
    // The sale screen shares this layout file, so its parts have to be hidden here.
    for (auto* ofTheSale : { "selllist", "list_title", "list_bottom", "list_return" })
        scene()->setChildVisible(ofTheSale, false);
    setUpTabs();
    setUpFilters();

    // One button has two jobs: it cancels while the player is picking, and otherwise opens the
    // sale screen. Handler, look and caption must change together.
    bind("compareBtn", isPicking() ? Handler::OnPress(&Screen::close) : &BagSceneList::onSaleClicked);
    const ButtonFile corner { BagParts::kFrameFile, "compareBtn", "cmpBtnWenzi" };
    setLook(*scene(), corner, isPicking() ? ButtonLook::Slate : ButtonLook::Jade);
    setCaption(*scene(), corner, isPicking() ? kTextCancel : kTextSell);

    listen({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_SC_USERBAG_SYN, ZQCMD_CSC_SKILL_DATA }, &BagSceneList::onSync);
    if (isPicking())
        assumeDoneOnReconnect(
            *this, { ZQCMD_CSC_ITEM_OPER, CProto::ZQCMD_CS_SKILL_ONCS::GetCommandID() }, &Screen::close);
    return true;
}

bool BagSceneList::isPicking() const
{
    return m_purpose.mode == BagListData::kPickEquipment || m_purpose.mode == BagListData::kPickSkill;
}

void BagSceneList::setUpTabs()
{
    auto* notices = NoticeManager::Instance();
    notices->clearBagNotice();
    if (isPicking()) {
        const auto title = m_purpose.mode == BagListData::kPickSkill
            ? BagParts::nameOf(kBagSkills)
            : StringManager::GetString(kTextWeapons + m_purpose.slot);
        return m_tabs.setUp(*this, { { "first_tab", title } }, &BagSceneList::showFromStart);
    }
    m_tabs.setUp(*this,
        { { "first_tab", BagParts::nameOf(kBagEquipment) }, { "second_tab", BagParts::nameOf(kBagItems) },
            { "thered_tab", BagParts::nameOf(kBagSkills) } },
        &BagSceneList::onTabClicked);
    m_tabs.select(m_tab);
    for (auto tab : { kBagEquipment, kBagItems }) {
        // Moves the red dot to the tab's corner, so that it doesn't cover the title.
        auto* shift = Node::create();
        shift->setPosition(12, 16);
        m_tabs.fileOf(tab).addChild(shift);
        notices->setBgNotice(shift, tab);
    }
}

// The first filter shows everything. Each of the others shows the items of one ItemListType. The filters' captions can
// be tapped, too.
void BagSceneList::setUpFilters()
{
    m_filters.setUp(*this, { { "allbtn" }, { "xiaohaobtn" }, { "shuipianbtn" }, { "cailiaobtn" } },
        &BagSceneList::showFromStart, kRoundChoice);
    // Each handler keeps its own copy of the counter, from 0 to 3, so the captions must be listed
    // in the same order as the buttons above.
    for (int filter = 0; auto* words : { "allalphabtn", "xiaohaoalphabtn", "suipianalphabtn", "cailiaoalphabtn" })
        bind(words, [this, filter = filter++] { m_filters.open(filter); });
}

void BagSceneList::onEnter()
{
    Screen::onEnter();
    NoticeManager::Instance()->updateBagNotice();
    tellGuideOfPieces();
}

// Notifies the guide only if equipment is listed, because the guide's text is about the first piece.
void BagSceneList::tellGuideOfPieces()
{
    if (m_purpose.mode != BagListData::kOwnBag || m_tab != kBagEquipment || rowCount() == 0)
        return;
    tellGuide();
    holdForGuide({ "general_list" });
}

void BagSceneList::onForGround()
{
    tellGuideOfPieces();
    refreshAroundUsed();
}

// While another popup covers this list, it isn't updated. It's filled again when that popup closes.
void BagSceneList::onSync(unsigned command)
{
    constexpr unsigned kPlayerSync = 201, kBagSync = 301;
    // A bag update concerns equipment and items, a player update equipment and skills, and the
    // remaining command only the skills.
    const bool concernsTab = command == kBagSync ? m_tab != kBagSkills
        : command == kPlayerSync                 ? m_tab != kBagItems
                                                 : m_tab == kBagSkills;
    if (!concernsTab || CGame::Instance()->TopView() != this)
        return;
    refreshAroundUsed();
}

void BagSceneList::refresh()
{
    // Must come first, since the count below and the cells read the list that it sorts.
    sortRows();
    BagParts::showMoney(*scene());
    BagParts::showCount(*scene(), m_tab, rowCount());
    scene()->setChildVisible("itemTypePanel", m_tab == kBagItems);
    scene()->setChildVisible("moneyPanel", m_tab != kBagItems);
    scene()->setLableTTF("zerostr", StringManager::Format(kTextNoneInBag, BagParts::nameOf(m_tab)));
    // A data source means that the list has been set up already. Reloading is enough even after a
    // change of tab, because the callbacks read m_tab and the sorted rows each time they're
    // called.
    if (node<TableView>("general_list").getDataSource())
        return reloadList("general_list");
    showList<EquipCell>("general_list",
        { .cellSize = { BagParts::kRowWidth, BagParts::kRowHeight },
            .order = TableView::BottomUp,
            .count = [this] { return rowCount(); },
            .fill = [this](EquipCell& cell, int row) { cell.show(m_tab, row, m_purpose.mode, m_seat); },
            .ifEmpty = &node("zerostr") });
}

void BagSceneList::showFromStart()
{
    // Forgets the used item, so that a later update doesn't scroll the list to keep its row in
    // place.
    m_usedGrid.reset();
    refresh();
    reloadListFromStart("general_list");
}

// Although const, this changes the sorted list in a shared manager. While picking, what the
// general wears now is passed along; a negative id means that nothing is worn and `worn` stays
// empty.
void BagSceneList::sortRows() const
{
    auto* bag = InventoryManager::Instance();
    std::vector<int> worn;
    if (isPicking() && equippedOn(m_seat, m_purpose) >= 0)
        worn.push_back(equippedOn(m_seat, m_purpose));
    switch (m_tab) {
    // Slots count from 0 here but are passed from 1, so slot 2 becomes 3. Outside picking, -1
    // stands for no particular slot.
    case kBagEquipment: return bag->sortEquip(isPicking() ? m_purpose.slot + 1 : -1, worn);
    // The first filter, 0, becomes -1 and so shows everything; filter 2 becomes list type 1.
    case kBagItems: return bag->filterItemByListType(m_filters.selected() - 1);
    case kBagSkills: return SkillManager::Instance()->sortSkillItems(worn);
    }
}

int BagSceneList::rowCount() const
{
    // Equipment and items share one sorted list in the InventoryManager, so the count fits the tab
    // only after sortRows has run for it.
    return m_tab == kBagSkills ? SkillManager::Instance()->getSortSkillItemCount()
                               : InventoryManager::Instance()->getsortItemCount();
}

std::optional<float> BagSceneList::placeOf(int gridId) const
{
    auto& list = node<TableView>("general_list");
    for (auto& cell : list.getUsedCells()) {
        auto* stack = InventoryManager::Instance()->getsortedItem(cell->getIndex());
        // The position of a cell is relative to the scrolled content. Adding the offset gives its
        // place in the view: 280 with an offset of -140 is 140.
        if (m_tab == kBagItems && stack && int(stack->gridid()) == gridId)
            return cell->getPosition().y + list.getContentOffset().y;
    }
    return {};
}

void BagSceneList::refreshAroundUsed()
{
    // Taking the slot out of m_usedGrid makes it count for this one refresh only.
    const auto used = std::exchange(m_usedGrid, {});
    // Has to be measured before `refresh`, which sorts the rows again and so changes which cell
    // belongs to the item.
    const auto before = used ? placeOf(*used) : std::nullopt;
    refresh();
    const auto after = before ? placeOf(*used) : std::nullopt;
    auto& list = node<TableView>("general_list");
    // Moves the content back by as much as the row has shifted. If the row was at 300 and is now
    // at 440, the offset changes by -140. Clamping may cut this short near the ends of the list.
    // If the row isn't visible before or after, the offset is left alone.
    if (after)
        list.setContentOffset(list.clampOffset(list.getContentOffset() + Point { 0, *before - *after }));
}

void BagSceneList::openTab(int tab)
{
    // Opening the current tab again does nothing, so the list keeps its scroll position.
    if (tab != m_tab)
        m_tabs.open(tab);
}

void BagSceneList::onTabClicked(int tab)
{
    // Must be set first, as showFromStart and tellGuideOfPieces both go by m_tab.
    m_tab = BAGITEMTYPE(tab);
    // Opening the items tab counts as having seen these two notices, so they're switched off.
    if (m_tab == kBagItems)
        for (auto seen : { kComposeItem, kNewItem })
            NoticeManager::Instance()->setNoticeByType(seen, false);
    showFromStart();
    tellGuideOfPieces();
}

void BagSceneList::onSaleClicked()
{
    m_usedGrid.reset();
    // Set before the popup opens, so that the sale starts with the kind of thing listed here.
    SoldManager::Instance()->setItemSoldType(m_tab);
    CGame::Instance()->ShowPopup(kSellView);
}

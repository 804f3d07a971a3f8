/*
 * Runs a popup with up to three tabs whose contents come from the ListManager. init sets up the
 * tabs by their list types, and showTab then tells the ListManager which tab is shown, adjusts the
 * heading through initData and calls the function that a feature stored in rows(). Sorting, a bag
 * message from the server and the return from another popup reload the selected table. A feature
 * has to call addRows before a tab with its type is shown.
 */
#include "GameUI/common/CommonListView.h"

#include "Base/TextIds.h"
#include "Base/TimeText.h"
#include "Framework/Reconnect.h"
#include "Model/global.pb.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/league/XMShopManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

constexpr int kTabs = 3;
constexpr float kTabTitleWidth = 164;

// A type without a row here gets no tab title, and initData leaves the heading as it was.
struct {
    LIST_CONTENT_TYPE type;
    STR_CONST title;
    // Which parts of the heading are visible: the number of things, the buttons for sorting, the level of the league's
    // store, and the countdown to new offers.
    bool count, sort, shop, refresh;
} constexpr kTypes[] = {
    { kListGenerals, kTextGenerals, true, true, false, false },
    { kListEquipment, kTextEquipment, true, false, false, false },
    { kListLeagueShop, kTextLeagueStore, false, false, true, false },
    { kListLeagueShopSecond, kTextRarities, false, false, true, true },
};

// Tabs count from 0 but the nodes from 1, so tab 0 has the table list_table_01.
std::string tableOf(int tab)
{
    return format("list_table_0%d", tab + 1);
}

}

// The map is created on first use, so features can register their rows before a popup exists.
std::map<LIST_CONTENT_TYPE, CommonListView::ShowRows>& CommonListView::rows()
{
    static std::map<LIST_CONTENT_TYPE, ShowRows> all;
    return all;
}

bool CommonListView::init()
{
    if (!initCCBRoot("publish/Common/UI/liebiao_bg_common.ccbi"))
        return false;
    auto* list = ListManager::Instance();
    std::vector<TabStrip::Tab> tabs;
    for (int i = 0; i < kTabs; ++i) {
        tabs.push_back({ .holder = format("tab_0%d_node", i + 1),
            .page = tableOf(i),
            .mayOpen = [=, this] { return isOpen(list->getType(i)); },
            .button = format("tab_0%d_btn", i + 1),
            .events = kTouchUp });
        // A tab without a list is hidden, so the same scene file serves for one, two or three
        // lists.
        scene()->setChildVisible(tabs.back().holder, list->getType(i) != kListNothing);
        for (auto& row : kTypes)
            if (row.type == list->getType(i)) {
                getLabelBM(format("tab_0%d_title", i + 1), row.title);
                // The width is fitted after the title is set, since it depends on the text.
                scene()->fitChildWidth(format("tab_0%d_title", i + 1), kTabTitleWidth);
            }
    }
    m_tabs.setUp(*this, tabs, &CommonListView::showTab);
    bind({ { "ball_btn_01", [this] { onSortClicked(kByLevel); }, kTouchUp },
        { "ball_btn_02", [this] { onSortClicked(kByQuality); }, kTouchUp }, { "btn_cancel", &Screen::close } });
    getLabelBM("label_back", kTextCancel);
    listen({ kBackInGame }, [this] { showTab(m_tabs.selected()); }); // also requests the league store's offers again
    listen({ ZQCMD_SC_USERBAG_SYN }, [=, this] { // a listed piece may have been sold on another device
        if (list->getCurrentType() != kListEquipment)
            return;
        // As in showTab, callForTab runs before the count and the rows are read.
        list->callForTab(m_tabs.selected());
        getLabel("list_count", list->getCommonListCount());
        reloadList(tableOf(m_tabs.selected()));
    });
    // The sort type is set before the first tab opens, so that the ListManager has it when a list
    // is first asked for.
    sortBy(kByLevel);
    m_tabs.open(list->getCurTagIdx());
    return true;
}

// The second list of the league's store opens only when the store has reached a certain level.
bool CommonListView::isOpen(LIST_CONTENT_TYPE type) const
{
    if (type != kListLeagueShopSecond)
        return true;
    auto* limit = GlobalManager::Instance()->getGlobalRecordByID(15);
    // A missing or empty record gives -1, and the check for level >= 0 then keeps the tab closed
    // instead of opening it at every level. With a limit of 3, a store of level 2 gets the tip,
    // and one of level 3 opens the tab.
    int level = limit && limit->intvalue_size() ? limit->intvalue(0) : -1;
    if (level >= 0 && XianMengDPManager::Instance()->getMyBuildingLevel(CProto::eLeagueStore) >= level)
        return true;
    ZQTipManager::Instance()->ShowCenterTip(StringManager::Format(kTextStoreNeedsLevel, level), 3);
    return false;
}

void CommonListView::showTab(int shown)
{
    auto* list = ListManager::Instance();
    // getCommonListCount takes no tab, and the tables built by addRows use it too, so the
    // ListManager has to be told the tab first.
    list->callForTab(shown);
    initData(list->getType(shown));
    // A type without registered rows is reported only if there's something to list.
    if (auto show = rows().find(list->getType(shown)); show != rows().end())
        show->second(getNode<ZQTableView>(tableOf(shown)));
    else if (list->getCommonListCount() > 0)
        flaw("No feature has added rows for lists of type %d", int(list->getType(shown)));
    getLabel("list_count", list->getCommonListCount());
}

void CommonListView::initData(LIST_CONTENT_TYPE type)
{
    for (auto& row : kTypes) {
        if (row.type != type)
            continue;
        // Each part is set to visible or hidden, because the tab shown before may have needed
        // other parts.
        for (auto [name, visible] : { std::pair { "node_count", row.count }, { "node_sort", row.sort },
                 { "node_shop", row.shop }, { "shop_grounds", row.shop }, { "node_fresh", row.refresh } })
            scene()->setChildVisible(name, visible);
        if (row.shop)
            getLabelBM("label_back", kTextBack);
    }
}

void CommonListView::onSortClicked(SORTTYPE type)
{
    sortBy(type);
    reloadListFromStart(tableOf(m_tabs.selected()));
}

void CommonListView::sortBy(SORTTYPE type)
{
    ListManager::Instance()->setSortType(type);
    playAnim(getNode("ball_01"), type == kByLevel ? "chose" : "normal");
    playAnim(getNode("ball_02"), type == kByLevel ? "normal" : "chose");
}

// A type that no tab has is skipped in reloadData's loop, so both can be passed without a check.
// The store's labels are updated even then.
void CommonListView::refresh()
{
    for (auto type : { kListLeagueShop, kListLeagueShopSecond })
        reloadData(type);
}

void CommonListView::reloadData(LIST_CONTENT_TYPE type, std::optional<int> row)
{
    for (int i = 0; i < kTabs; ++i) {
        if (ListManager::Instance()->getType(i) != type)
            continue;
        reloadList(tableOf(i));
        if (row)
            node<ZQTableView>(tableOf(i)).selectCellByIndex(*row, false);
        // Only the first tab with this type is reloaded.
        break;
    }
    // The labels below belong to the league's store, so other types end here.
    if (type != kListLeagueShop && type != kListLeagueShopSecond)
        return;
    auto* league = XianMengDPManager::Instance();
    getLabel("label_shop_prosperity", league->getXianmengProsperity_pointStr());
    getLabel("label_shop_contribution", league->getMyContributionStr());
    getLabel("label_shop_level", league->getMyBuildingLevel(CProto::eLeagueStore));
    if (type == kListLeagueShopSecond)
        showRefreshTime();
}

void CommonListView::showRefreshTime()
{
    getLabel("label_fresh_cd", clockText(XMShopManager::Instance()->renewal.left()));
}

void CommonListView::setTimer(bool on)
{
    // Unscheduling first keeps a second setTimer(true) from leaving two timers, and it's all that
    // setTimer(false) needs.
    unschedule(&CommonListView::updateTime);
    if (on)
        schedule(&CommonListView::updateTime, 1);
}

void CommonListView::updateTime(float)
{
    // The hook runs first, so the label shows the time left after any change it makes.
    featureHooks().leagueShopSecond();
    showRefreshTime();
}

void CommonListView::setZeroStr(int line, const std::string& text)
{
    // Other numbers are ignored, so a name such as zerostr3 is never looked up.
    if (line == 1 || line == 2)
        getLabel(format("zerostr%d", line), text);
}

// The player may have improved a listed piece of equipment in a popup above this one.
void CommonListView::onForGround()
{
    reloadList(tableOf(m_tabs.selected()));
}

void CommonListView::onExit()
{
    CCBCommonView::onExit();
    // The GeneralManager outlives this popup, so its order and its list type are set again for the
    // screen that follows.
    GeneralManager::Instance()->sort();
    GeneralManager::Instance()->setGenerallistType(kDetailFromList, kDetailOfGeneral);
}

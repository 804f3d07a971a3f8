#include "GameUI/common/CommonListView.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "Model/global.pb.h"
#include "ModelManager/FeatureAnswers.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/league/XianMengDPManager.h"

using namespace engine;

namespace {
struct {
    LIST_CONTENT_TYPE type;
    int title;
    bool count, sort, shop, refresh; // parts of the heading
} constexpr kTypes[] = {
    { kListGenerals, 54, true, true, false, false },
    { kListEquipment, 120, true, false, false, false },
    { kListLeagueShop, 694, false, false, true, false },
    { kListLeagueShopSecond, 695, false, false, true, true },
};
}

std::map<LIST_CONTENT_TYPE, CommonListView::ShowRows>& CommonListView::rows()
{
    static std::map<LIST_CONTENT_TYPE, ShowRows> all;
    return all;
}

bool CommonListView::init()
{
    if (!CCBCommonView::init() || !initCCBRoot("publish/Common/UI/liebiao_bg_common.ccbi"))
        return false;
    auto* list = ListManager::Instance();
    for (int i = 0; i < 3; ++i) {
        auto& tab = m_tabs[i];
        tab = { getNode(format("tab_0%d_node", i + 1)), getNode<Control>(format("tab_0%d_btn", i + 1)),
            getNode<ZQTableView>(format("list_table_0%d", i + 1)) };
        if (!tab.node || !tab.button || !tab.table)
            return false;
        tab.node->setVisible(list->getType(i) != kListNothing);
        for (auto& row : kTypes)
            if (row.type == list->getType(i))
                getLabelBM(format("tab_0%d_title", i + 1), STR_CONST(row.title));
    }
    getLabelBM("label_back", kTextCancel);
    setZeroStr(1, "");
    setZeroStr(2, "");
    sortBy(kByLevel);
    showTab(list->getCurTagIdx());
    return bind({ { "tab_01_btn", &CommonListView::onTabClicked, kTouchUp },
        { "tab_02_btn", &CommonListView::onTabClicked, kTouchUp },
        { "tab_03_btn", &CommonListView::onTabClicked, kTouchUp },
        { "ball_btn_01", &CommonListView::onSortClicked, kTouchUp },
        { "ball_btn_02", &CommonListView::onSortClicked, kTouchUp },
        { "btn_cancel", &CommonListView::onRightCornerBtnClicked } });
}

void CommonListView::onTabClicked(Object* sender, int)
{
    for (int i = 0; i < 3; ++i)
        if (m_tabs[i].button == sender)
            showTab(i);
}

// The store's second list opens with the store's level.
bool CommonListView::isOpen(LIST_CONTENT_TYPE type) const
{
    if (type != kListLeagueShopSecond)
        return true;
    auto* limit = GlobalManager::Instance()->getGlobalRecordByID(15);
    int level = limit && limit->intvalue_size() ? limit->intvalue(0) : -1;
    if (level >= 0 && XianMengDPManager::Instance()->getMyBuildingLevel(CProto::eLeagueStore) >= level)
        return true;
    ZQTipManager::Instance()->ShowCenterTip(StringManager::Format(STR_CONST(720), level), 3);
    return false;
}

void CommonListView::showTab(int shown)
{
    auto* list = ListManager::Instance();
    if (!isOpen(list->getType(shown)))
        return;
    list->callForTab(shown);
    initData(list->getType(shown));
    for (int i = 0; i < 3; ++i) {
        auto& tab = m_tabs[i];
        tab.button->setHighlighted(i == shown);
        tab.node->setZOrder(i == shown); // over the others
        tab.table->setVisible(i == shown);
    }
    if (auto show = rows().find(list->getType(shown)); show != rows().end())
        show->second(m_tabs[shown].table);
    getLabel("list_count", list->getCommonListCount());
}

void CommonListView::initData(LIST_CONTENT_TYPE type)
{
    for (auto& row : kTypes) {
        if (row.type != type)
            continue;
        for (auto [name, visible] : { std::pair { "node_count", row.count }, { "node_sort", row.sort },
                 { "node_shop", row.shop }, { "node_fresh", row.refresh } })
            if (auto* part = getNode(name))
                part->setVisible(visible);
        if (row.shop)
            getLabelBM("label_back", STR_CONST(59));
    }
}

void CommonListView::onSortClicked(Object* sender, int)
{
    sortBy(sender == getNode("ball_btn_01") ? kByLevel : kByQuality);
    m_tabs[ListManager::Instance()->getCurTagIdx()].table->reloadData();
}

void CommonListView::sortBy(SORTTYPE type)
{
    ListManager::Instance()->setSortType(type);
    playAnim(getNode("ball_01"), type == kByLevel ? "chose" : "normal");
    playAnim(getNode("ball_02"), type == kByLevel ? "normal" : "chose");
}

void CommonListView::onRightCornerBtnClicked()
{
    CGame::Instance()->ClosePopup(kSelectionView);
}

void CommonListView::reloadData(LIST_CONTENT_TYPE type, int row)
{
    for (int i = 0; i < 3; ++i) {
        if (ListManager::Instance()->getType(i) != type)
            continue;
        m_tabs[i].table->reloadData();
        m_tabs[i].table->selectCellByIndex(row, false);
        break;
    }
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
    int left = answers().leagueShopRefreshIn();
    getLabel("label_fresh_cd", format("%02d:%02d:%02d", left / 3600, left / 60 % 60, left % 60));
}

void CommonListView::setTimer(bool on)
{
    unschedule(&CommonListView::updateTime);
    if (on)
        schedule(&CommonListView::updateTime, 1);
}

void CommonListView::updateTime(float)
{
    answers().leagueShopSecond();
    showRefreshTime();
}

void CommonListView::setZeroStr(int line, const std::string& text)
{
    if (line == 1 || line == 2)
        getLabel(format("zerostr%d", line), text);
}

void CommonListView::onExit()
{
    CCBCommonView::onExit();
    GeneralManager::Instance()->sort();
    GeneralManager::Instance()->setGenerallistType(kDetailFromList, kDetailOfGeneral);
}

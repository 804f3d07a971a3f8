/*
 * Lists the player's generals or their souls, and doubles as the popup that picks a general for
 * the formation. init copies the tab, the place of opening and the seat from the managers, then
 * builds the tabs, the sort buttons, the corner button and the table. The sorted order itself
 * stays in GeneralManager: sortRows has it rebuilt, and fill asks it which general or soul belongs
 * to a row. So when rows may have come or gone, initListData has to run before the table is
 * reloaded, or m_rows no longer matches that order.
 */
#include "GameUI/General/GeneralListScene.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/GeneralCell.h"
#include "GameUI/General/GeneralJuhunView.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/NoticeManager.h"
#include "network/protocol/GeneralMessages.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

static constexpr const char* kGeneralsTable = "general_list";

void addGeneralList()
{
    ViewRegistry::add<GeneralListScene>(kGeneralsView);
    ViewRegistry::add<GeneralJuhunView>(kSummonedView);
    // The answer is true only for a list opened with kDetailFromList. The formation's popup is the
    // same class under the same view id, so finding the view isn't enough.
    featureHooks().ownGeneralsListed = [] {
        auto* list = as<GeneralListScene>(openView(kGeneralsView));
        return list && list->getListFrom() == kDetailFromList;
    };
}

bool GeneralListScene::init()
{
    // These members must be set before the setUp methods run, because isChooser() reads m_from and
    // the tabs need m_tab and m_seat.
    m_tab = GeneralManager::Instance()->getGenerallistTabType();
    m_from = GeneralManager::Instance()->getGenerallistType();
    m_seat = BattleArrayManager::Instance()->getChangedSeat();
    m_music = "zhujiemian";
    if (!loadScene("publish/Common/UI/liebiao_bg.ccbi"))
        return false;
    NoticeManager::Instance()->clearGenNotice();
    setUpTabs();
    setUpSorting();
    setUpCorner();
    showList<GeneralCell>(kGeneralsTable,
        { .cellSize = { 606, 140 },
            .order = TableView::BottomUp,
            .count = [this] { return m_rows; },
            .fill = [this](GeneralCell& cell, int row) { fill(cell, row); },
            .unhighlighted =
                [this](GeneralCell& cell) {
                    // Remembers the row for onSummoned, which returns to it after the list has
                    // been sorted again.
                    m_selectedRow = cell.getIndex();
                    cell.unHighlight();
                } });
    listen({ ZQCMD_SC_USERGENERAL_FULLDATA }, &GeneralListScene::followGenerals);
    if (isChooser())
        assumeDoneOnReconnect(
            *this, { CProto::ZQCMD_CS_USERGENERAL_BATTLEARRAY_CHANGECS::GetCommandID() }, &Screen::close);
    // Where the player picks a general for the formation, there's nothing that the later guides could point at.
    if (!isChooser() || GuideManager::Instance()->ForceGuideProgress() <= kLastForcedGuide)
        tellGuideOnEnter();
    return true;
}

void GeneralListScene::setUpTabs()
{
    // m_seat is filled in even when this isn't the chooser, so its role counts only after
    // isChooser() has been checked.
    const bool forAssist = isChooser() && m_seat.role != kFightingGeneral;
    m_tabs.setUp(*this,
        { { "first_tab", forAssist ? kTextAssist : kTextGenerals, "sortPanelNode" },
            { "second_tab", kTextSouls, "zerostr1" } },
        &GeneralListScene::onTabClicked);
    m_tabs.select(m_tab);
    // The increment sits in the condition, which is evaluated in both passes whether or not a
    // badge comes back. So "first_tab" gets notice 0 and "second_tab" gets 1; setUpCorner uses 2.
    for (int tab = 0; auto* holder : { "first_tab", "second_tab" }) {
        m_tabs.fileOf(tab).setPosition(80, 36);
        if (auto* badge = NoticeManager::Instance()->setGenNotice(&node(holder), tab++))
            // Puts the red dot on the tab's corner, so that it doesn't cover the title.
            badge->setPosition(146, 66);
    }
    scene()->setChildVisible("second_tab", !isChooser());
}

void GeneralListScene::setUpSorting()
{
    // The buttons must stand in the order of the SORTTYPE values, because onSortClicked casts the
    // index of the button to that type.
    m_sorts.setUp(*this, { { "level_btn" }, { "quality_btn" } }, &GeneralListScene::onSortClicked, kRoundChoice);
    bind({ { "levelalphabtn", [this] { m_sorts.open(kByLevel); } },
        { "qualityalphabtn", [this] { m_sorts.open(kByQuality); } } });
    // Each new list starts sorted by quality. The strip and GeneralManager are set together, since
    // fill goes by the manager's sort type and not by the strip.
    m_sorts.select(kByQuality);
    GeneralManager::Instance()->setSortType(kByQuality);
}

void GeneralListScene::setUpCorner()
{
    bind("compareBtn", &GeneralListScene::onRightCornerBtnClicked);
    constexpr ButtonFile kCorner { nullptr, "compareBtn", "cmpBtnWenzi" };
    setLook(*scene(), kCorner, isChooser() ? ButtonLook::Slate : ButtonLook::Jade);
    setCaption(*scene(), kCorner, isChooser() ? kTextCancel : kTextAlbum);
    // In the chooser this button cancels, so it's visible there even while the album is hidden.
    for (auto* member : { kCorner.button, kCorner.caption })
        scene()->setChildVisible(member, isChooser() || !ButtonManager::Instance()->isNeedHidden(kAlbumFeature));
    if (auto* badge = NoticeManager::Instance()->setGenNotice(&node("cornernotice"), 2))
        badge->setPosition(0, 0);
}

void GeneralListScene::onEnter()
{
    Screen::onEnter();
    auto* notices = NoticeManager::Instance();
    notices->setNoticeByType(kNewGeneral, false);
    notices->updateGenNotice();
    notices->chechClearFunctionFirstIn(kPracticeFeature);
    // Called directly, so that scrolling is locked at once and not only after the first interval.
    holdListForGuide(0);
}

// The list can't be scrolled during a guide, so that the guide's pointer stays on the right row. The exception is the
// guide in which the player looks for a general.
void GeneralListScene::holdListForGuide(float)
{
    auto* guide = GuideManager::Instance();
    const bool held = guide->isGuideShow() && guide->showId() != kSummoningGuide;
    node<ScrollView>(kGeneralsTable).setScrollEnabled(!held);
    // While the list is held, this method runs again every 0.3 seconds. The first run that finds
    // the guide gone, or at kSummoningGuide, enables scrolling and stops the timer. After that,
    // only onEnter starts the check again.
    if (held)
        schedule(&GeneralListScene::holdListForGuide, 0.3f);
    else
        unschedule(&GeneralListScene::holdListForGuide);
}

void GeneralListScene::onForGround()
{
    reloadList(kGeneralsTable); // the popup may have sorted the generals again
}

void GeneralListScene::openTab(int tab)
{
    if (tab != m_tab)
        m_tabs.open(tab);
}

void GeneralListScene::refresh()
{
    // In a resync, a general may have changed while the number of generals stayed the same, so the
    // comparison in followGenerals isn't enough and the rows are sorted in any case.
    if (!isResyncing())
        return followGenerals();
    initListData();
    reloadList(kGeneralsTable);
}

void GeneralListScene::onSummoned()
{
    initListData();
    reloadListFromStart(kGeneralsTable);
    // Summoning can shorten the list of souls. If row 4 was pressed and only 4 rows remain, the
    // last one is row 3, so nothing is selected and the list stays at its start.
    if (m_selectedRow < m_rows)
        node<ZQTableView>(kGeneralsTable).selectCellByIndex(m_selectedRow, false);
}

void GeneralListScene::initListData()
{
    const bool souls = m_tab == kDetailOfSoul;
    m_rows = sortRows();
    // Taken together with the sorting, so that followGenerals can tell whether generals have come
    // or gone since then.
    m_owned = GeneralManager::Instance()->getGeneralCount();
    scene()->setLableTTF("list_count", m_rows);
    showOrHide(
        *scene(), "zerostr2", m_rows > 0 ? "" : StringManager::GetString(souls ? kTextNoSoulsYet : kTextNobodyFree));
    if (auto* notices = NoticeManager::Instance(); souls && notices->getNoticeByType(kSummonGeneral))
        notices->setNoticeByType(kSummonGeneral, false);
}

int GeneralListScene::sortRows()
{
    auto* generals = GeneralManager::Instance();
    if (m_tab == kDetailOfSoul) {
        generals->sortSouls(true);
        return generals->getSoulCount();
    }
    if (isChooser()) {
        // The filtered and the full list are both read through the same getters in fill. Only the
        // count has a getter of its own.
        generals->filterSort(BattleArrayManager::Instance()->getBattleGeneralIndex(true));
        return generals->getFilterGeneralCount();
    }
    generals->sort();
    return generals->getGeneralCount();
}

void GeneralListScene::fill(GeneralCell& cell, int row) const
{
    auto* generals = GeneralManager::Instance();
    const auto list = isChooser() ? kDetailFromFormation : kDetailFromList;
    if (m_tab == kDetailOfSoul)
        cell.setYuanInfo(generals->getSortedSoulIndexBySortIndex(row), list);
    else if (generals->getSortType() == kByLevel)
        cell.setGeneralInfo(generals->getGeneralIdBySortIndex_level(row), list, m_seat);
    else
        cell.setGeneralInfo(generals->getGeneralIdBySortIndex_quality(row), list, m_seat);
}

// After an update from the server, rows update themselves and keep their order, unless generals were added or removed.
// Souls are always sorted again. They're identified by their index in the player's list, which changes when other souls
// are used up.
void GeneralListScene::followGenerals()
{
    // m_owned starts at -1, which no count equals, so the first call sorts the rows.
    if (m_tab != kDetailOfSoul && GeneralManager::Instance()->getGeneralCount() == m_owned)
        return;
    initListData();
    reloadList(kGeneralsTable);
}

void GeneralListScene::onTabClicked(int tab)
{
    // m_tab has to change before initListData, which sorts and counts for the current tab. The
    // manager gets the tab too, and init reads it from there when the list is next opened.
    m_tab = generalDetailType(tab);
    GeneralManager::Instance()->setGenerallistTabType(m_tab);
    initListData();
    reloadListFromStart(kGeneralsTable);
}

void GeneralListScene::onSortClicked(int type)
{
    // The rows stay the same in number, so initListData isn't needed. fill picks the getter that
    // fits the new sort type.
    GeneralManager::Instance()->setSortType(SORTTYPE(type));
    reloadListFromStart(kGeneralsTable);
}

void GeneralListScene::onRightCornerBtnClicked()
{
    if (isChooser())
        CGame::Instance()->ClosePopup(kGeneralsView);
    else if (ButtonManager::Instance()->isOpened(kAlbumFeature, true))
        CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kAlbumView);
}

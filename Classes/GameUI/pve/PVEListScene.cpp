/*
 * Lists the chapters on pages and the maps of the current chapter on a board that drops into view.
 * The PveManager holds the chapter and the mode, so a tap changes them there and then reloads the
 * lists. Each drop locks the board until `onAnimationCompleted`. If the last map is new, that
 * method locks it again for the stamp, and `onNewAnimationCompleted` releases it.
 */
#include "GameUI/pve/PVEListScene.h"

#include "Base/TextIds.h"
#include "engine/action/actions.h"
#include "Extensions/ZQChooser.h"
#include "Extensions/ZQPageView.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/pve/PveCells.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

constexpr Size kMapRow { 566, 150 };
constexpr int kMapsOnBoard = 4; // with more maps, the board can be scrolled

std::span<const ZQMapInfo> listedMaps()
{
    return PveManager::Instance()->getOpenedMapsOfCurSection();
}

// Rounds up, so one chapter more than fits on a page already needs a second page.
int countChapterPages()
{
    return (PveManager::Instance()->getSectionOpenedCount() + SectionPageCell::kSlots - 1) / SectionPageCell::kSlots;
}

std::pair<int, int> countOpen()
{
    return { PveManager::Instance()->getSectionOpenedCount(), int(listedMaps().size()) };
}

// The button is named after the mode it leads to, so elite mode has the button for normal maps.
const char* modeButton()
{
    return PveManager::Instance()->isElite() ? "switchnormalbtn" : "switchelitbtn";
}

}

bool PVEListScene::init()
{
    if (!loadScene("publish/Common/UI/pve_menu.ccbi"))
        return false;
    m_music = "zhujiemian";
    m_dots = fillPlaceholder(*scene(), "choose", ZQChooser::create(0, "publish/Common/UI/common_m.plist"));
    m_stamp = &place("stamp", "publish/Common/UI/pve_new.ccbi");
    m_stamp->setVisible(false);
    m_stamp->setAnimationCompletedCallback([this](ZQCCBNode*, const std::string&) { onNewAnimationCompleted(); });

    showList<SectionPageCell>("chapternode",
        { .count = countChapterPages,
            .fill =
                [this](SectionPageCell& page, int index) {
                    const auto chapters = PveManager::Instance()->getOpenedSections();
                    // Both values are limited to the list, so the last page may be partly filled,
                    // and a page beyond the end gets an empty span. With kSlots + 2 chapters, page
                    // 1 starts at kSlots and gets 2.
                    const auto first = std::min(size_t(index * SectionPageCell::kSlots), chapters.size());
                    const auto count = std::min<size_t>(SectionPageCell::kSlots, chapters.size() - first);
                    page.setSectionInfos(
                        std::span(chapters).subspan(first, count), [this](int chapter) { onSectionBtn(chapter); });
                },
            .scrolled =
                [this] {
                    auto& pages = node<ZQPageView>("chapternode");
                    // The offset becomes negative as the player moves to later pages. With pages
                    // 600 wide, an offset of -900 gives 1.5, which is cut to page 1. The lower
                    // limit of 0 covers pulling the first page beyond its edge.
                    m_dots->setSelectIndex(int(std::max(-pages.getContentOffset().x, 0.f) / pages.getViewSize().width));
                } });
    showList<MapCell>("sectionlist",
        { .cellSize = kMapRow,
            .order = TableView::BottomUp,
            .count = [] { return int(listedMaps().size()); },
            .fill =
                [](MapCell& cell, int row) {
                    // The list is fetched anew for each cell, so it may have become shorter since
                    // the table counted its rows.
                    if (auto maps = listedMaps(); row < std::ssize(maps))
                        cell.setMapInfo(maps[size_t(row)]);
                },
            .touched = [this](MapCell& cell, int row) { onMapTouched(cell, row); } });
    listenDebounced({ ZQCMD_CSC_USEREXPLORE_SYN, ZQCMD_CSC_USEREXPLORE_FULLDATA }, &PVEListScene::onNews);
    return true;
}

void PVEListScene::onEnter()
{
    // Chosen before the base class enters, so the screen starts with the chapter that was opened
    // last.
    PveManager::Instance()->setSectionToLastOpened();
    Screen::onEnter();
}

void PVEListScene::onExit()
{
    if (auto* guide = GuideManager::Instance(); guide->showId() == kLastForcedGuide)
        guide->removeGuideLayer();
    Screen::onExit();
}

void PVEListScene::refresh()
{
    reloadPveList();
    reloadBoardList();
}

// The news that the last victory has opened a map may arrive only now. Other news mustn't let the board drop again,
// because it ignores touches while it drops.
void PVEListScene::onNews()
{
    // If 5 maps were shown and there are now 6, everything is reloaded and the board drops again.
    // With equal counts, the cells are updated in place.
    if (countOpen() != m_shownOpen)
        return refresh();
    reloadList("chapternode");
    reloadList("sectionlist");
}

void PVEListScene::reloadPveList()
{
    const int count = countChapterPages();
    // Whole division finds the page with the current chapter: the chapter with index kSlots is the
    // first on page 1.
    const int page = PveManager::Instance()->getCurrentSectionIndex() / SectionPageCell::kSlots;
    m_dots->setCount(count);
    m_dots->setVisible(count > 1);
    auto& pages = node<ZQPageView>("chapternode");
    pages.setScrollEnabled(count > 1);
    pages.reloadData();
    pages.selectPageByIndex(page, false, 0);
    m_dots->setSelectIndex(page);
}

void PVEListScene::reloadBoardList()
{
    constexpr float kBoardRaised = 995, kSpare = 44;
    const bool elite = PveManager::Instance()->isElite();
    // Remembers what the board shows now, for the comparison in `onNews`.
    m_shownOpen = countOpen();
    // `setLocked` uses `m_title`, so the title must be placed before the first lock.
    m_title = &place("labelnode", elite ? "publish/Common/UI/pve_title01.ccbi" : "publish/Common/UI/pve_title.ccbi",
        { { modeButton(), [this, elite] { switchMode(!elite); }, kTouchDown } });
    m_title->runAnimationByName("Default Timeline");
    showVerticalText(*scene(), "titlestr", StringManager::GetString(elite ? kTextElite : kTextMaps));

    const int rows = std::min(int(listedMaps().size()), kMapsOnBoard);
    auto& board = node("sectionboard");
    // A drop that is still running would unlock the board at its end, in the middle of the new
    // drop.
    board.stopAllActions();
    board.setVisible(rows > 0);
    scene()->setChildVisible("nomaps", rows == 0);
    // Locks only if the board is going to drop. Without rows there is no animation, so nothing
    // would release the lock.
    setLocked(rows > 0);
    if (rows == 0)
        return;
    // The board drops by the height of its visible rows. With 6 maps, 4 rows count: the height is
    // 600, the view is 644 high, and the board comes to rest at 395.
    const float height = float(rows) * kMapRow.height;
    auto& table = node<ZQTableView>("sectionlist");
    table.setViewSize({ kMapRow.width, height + kSpare });
    table.reloadData();
    board.setPositionY(kBoardRaised);
    board.runAction(
        Sequence::create(BounceOut::create(MoveTo::create(0.7f, { board.getPositionX(), kBoardRaised - height })),
            Call::create(Callback(this, &PVEListScene::onAnimationCompleted))));
}

void PVEListScene::onSectionBtn(int chapter)
{
    if (m_locked)
        return;
    PveManager::Instance()->setCurrentSectionIndex(chapter);
    // The tapped chapter is on the visible page and the number of pages stays the same, so
    // `reloadPveList` isn't needed.
    reloadList("chapternode");
    reloadBoardList();
}

void PVEListScene::onMapTouched(MapCell& cell, int row)
{
    if (m_locked)
        return;
    auto* campaign = PveManager::Instance();
    // Rows start at 0 in both modes, but elite maps start at kFirstEliteMap: row 2 is map 2, or
    // map kFirstEliteMap + 2 in elite mode.
    const int map = row + (campaign->isElite() ? kFirstEliteMap : 0);
    if (!campaign->canMapEnter(campaign->getCurrentSectionIndex(), map))
        return cell.showAnimation();
    campaign->setCurrentMapIndex(map);
    CGame::Instance()->ChangeView(kGameScene, kCampaignMapView);
}

void PVEListScene::switchMode(bool elite)
{
    // Only the way into elite mode depends on the feature. The way back to the normal maps is
    // free.
    if (elite && !ButtonManager::Instance()->isOpened(kEliteMapsFeature, true))
        return;
    PveManager::Instance()->setElit(elite);
    refresh();
}

void PVEListScene::setLocked(bool locked)
{
    m_locked = locked;
    m_title->setAllowTouch(!locked);
    // Releasing the lock allows scrolling only if there are more than four maps, since fewer fit
    // on the board.
    node<ZQTableView>("sectionlist").setScrollEnabled(!locked && std::ssize(listedMaps()) > kMapsOnBoard);
}

void PVEListScene::onAnimationCompleted()
{
    // Has to come first, because `stampNewMap` may lock the board again.
    setLocked(false);
    if (auto maps = listedMaps(); !maps.empty() && maps.back().m_isNew) {
        // Clears the mark before the stamp plays, so the same map isn't stamped again at the next
        // drop.
        PveManager::Instance()->clearMapNewBrandFlag(maps.back().m_chapterIndex, maps.back().m_mapIndex);
        stampNewMap();
    }
    tellGuide();
}

void PVEListScene::stampNewMap()
{
    // Checked before locking: without a cell no stamp plays, and its callback, which releases the
    // lock, wouldn't run.
    auto* cell = newestCell();
    if (!cell)
        return;
    setLocked(true);
    // The cell's position is converted into the coordinates of the stamp's parent node, because
    // cell and stamp are in different parts of the scene.
    m_stamp->setPosition(node("stamp").toNodeSpace(cell->getNewPos()));
    m_stamp->setVisible(true);
    m_stamp->runAnimationByName("Default Timeline");
}

void PVEListScene::onNewAnimationCompleted()
{
    setLocked(false);
    m_stamp->setVisible(false);
    // Looks the cell up again instead of keeping a pointer, because `onNews` may have reloaded the
    // table while the stamp played.
    if (auto* cell = newestCell())
        cell->onNewAniFinish();
}

MapCell* PVEListScene::newestCell()
{
    // The newest map is in the last row. The result can be null, for example with an empty list,
    // where the index is -1.
    return as<MapCell>(node<ZQTableView>("sectionlist").cellAtIndex(int(listedMaps().size()) - 1));
}

/*
 * Lists the series of one category and opens the page of the one that is tapped. Each row gets its
 * data by position through the CardCollectManager, and onSeries leaves the same position there for
 * the page to read. While a series is open, m_opened remembers its row, so that refresh can bring
 * the list back to it; onForGround forgets it.
 */
#include "GameUI/CardCollect/CardCollect_SeriesView.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/CardCollect/SeriesFacts.h"
#include "Model/card_gallery.pb.h"
#include "ModelManager/cards/CardCollectManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "network/protocol/ServerCommand.h"

namespace {

void fillSeriesRow(SceneCell& cell, int position)
{
    auto* album = CardCollectManager::Instance();
    auto* series = album->getCardSeriesinfoByShowListIndex(CardCollect_SeriesView::kCategory, position);
    if (!series)
        return;
    auto& row = *cell.scene();
    const int id = int(series->series_id());
    row.setSpriteFrame("kapaipu_seriesbg", SeriesFacts::frame(album->getbgFullName(id)));
    SeriesFacts::showTitle(row, *series, "kapaipu_zhuan", "kapaipu_seriesNum");
    SeriesFacts::showProgress(row, id, "collectNumNode");
}

void showGeneralsList()
{
    // The list type is stored before the view changes, so that it's in place when the generals'
    // view opens.
    GeneralManager::Instance()->setGenerallistType(kDetailFromList, kDetailOfGeneral);
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kGeneralsView);
}

}

bool CardCollect_SeriesView::init()
{
    if (!loadScene("publish/Common/UI/kapaipu_bg.ccbi"))
        return false;
    m_tabs.setUp(*this, { { "first_tab", kTextAlbum } }, &Screen::refresh);
    bind("compareBtn", showGeneralsList);
    setLook(*scene(), { nullptr, "compareBtn", "cmpBtnWenzi" }, ButtonLook::Jade);
    scene()->setLableBMFont(
        "cmpBtnWenzi", StringManager::GetString(kTextGeneral) + StringManager::GetString(kTextList));

    showList<SceneCell>("serieslist",
        { .file = "publish/Common/UI/kapaipu_list.ccbi",
            .cellSize = { 616, 150 },
            .count = [] { return CardCollectManager::Instance()->getSeriesNum(kCategory); },
            .fill = fillSeriesRow,
            .touched = [this](SceneCell&, int position) { onSeries(position); },
            .ifEmpty = &node("empty") });
    listen({ ZQCMD_SC_USERGENERAL_FULLDATA }, &Screen::refresh);
    tellGuideOnEnter({ "serieslist" });
    return true;
}

void CardCollect_SeriesView::refresh()
{
    // Each row's showProgress reads these counts, so they're brought up to date before the list is
    // reloaded.
    CardCollectManager::Instance()->initCardCollectNum();
    reloadList("serieslist");
    if (m_opened)
        node<ZQTableView>("serieslist").selectCellByIndex(*m_opened, false);
}

void CardCollect_SeriesView::onForGround()
{
    // From here on, a refresh caused by a server message no longer goes back to the series that
    // was open.
    m_opened.reset();
    if (GuideManager::Instance()->showId() == kAlbumGuide)
        tellGuide();
}

void CardCollect_SeriesView::onSeries(int position)
{
    m_opened = position;
    // The page's init reads this choice, so it must be stored before the popup opens.
    CardCollectManager::Instance()->setCardCollectDetailData(kCategory, position);
    CGame::Instance()->ShowPopup(kAlbumSeriesView);
}

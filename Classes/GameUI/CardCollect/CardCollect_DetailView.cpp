/*
 * Shows the cards of one series in rows of five, with a star header where a new class begins, and
 * lets the player claim the series' reward. The series isn't passed in: init reads the category
 * and position that the list of series stored in the CardCollectManager. gatherCards copies the
 * card numbers into m_cards, and the list's callbacks take the row count, heights and contents
 * from there. Server messages lead to refresh, which recounts, gathers again and reloads the list.
 */
#include "GameUI/CardCollect/CardCollect_DetailView.h"

#include "Base/TextIds.h"
#include "GameUI/CardCollect/CardCollect_SeriesView.h"
#include "GameUI/CardCollect/SeriesFacts.h"
#include "Model/card_gallery.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/cards/CardCollectManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/pets/PetRequests.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/things/ContentKinds.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

// A card's sign tells whether the player has it: a missing general appears as the complement of
// its id. General 12 is 12 when collected and ~12 = -13 when missing, and ~-13 gives 12 again.
// Unlike a minus sign, this also works for id 0, which becomes -1.
int generalOfAlbumCard(int card)
{
    return card < 0 ? ~card : card;
}

void showAlbumCard(ZQCCBNode& slot, int card)
{
    // An empty cell has to be sorted out before the lines below, which would take its value for a
    // general.
    slot.setVisible(card != CardCollectManager::kEmptyCell);
    if (!slot.isVisible())
        return;
    const bool collected = card >= 0;
    auto* generals = GeneralManager::Instance();
    auto face = generals->getFaceFullPath(generalOfAlbumCard(card));
    slot.setSprite(collected ? "cardHave" : "cardDiscard", face);
    slot.setSpriteGray("cardDiscard", true);
    slot.setChildVisible("cardHave", collected);
    slot.setChildVisible("cardDiscard", !collected);
    // Generals that aren't released yet have no details, so their cards can't be tapped.
    slot.setChildVisible("cardBtn", face != Pictures::card("t_weizhi"));

    auto* info = generals->getGeneralInfoByID(generalOfAlbumCard(card));
    slot.setChildVisible("namenode", info != nullptr);
    slot.setLableBMFont("cardname", info ? info->name() : "");
    slot.setLableBMFColor("cardname", collected ? Color { 255, 255, 255 } : Color { 112, 112, 112 });
    slot.fitChildWidth("cardname", 108);
}

}

bool CardCollect_DetailView::init()
{
    if (!loadScene("publish/Common/UI/kapaipu_bg02.ccbi"))
        return false;
    m_tabs.setUp(*this, { { "first_tab", kTextAlbum } }, [] {});
    bind({ { "compareBtn", &Screen::close }, { "gainRewardBtn", &CardCollect_DetailView::onGainRewardRequest } });
    scene()->setLableBMFont("cmpBtnWenzi", StringManager::GetString(kTextSeries) + StringManager::GetString(kTextList));
    listenDebounced({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_SC_USERGENERAL_FULLDATA }, &Screen::refresh);
    tellGuideOnEnter();

    auto* album = CardCollectManager::Instance();
    auto [category, position] = album->getCardCollectDetailData();
    auto* series = album->getCardSeriesinfoByShowListIndex(category, position);
    // Without a series m_series stays 0 and no list is created. refresh relies on that 0 to return
    // early.
    if (!series)
        return true;
    m_series = int(series->series_id());
    SeriesFacts::showTitle(*scene(), *series, "serisZhuan", "serisNum");
    gatherCards();
    showList<SceneCell>("cardlist",
        { .file = "publish/Common/UI/kapaipu_list02.ccbi",
            .sizeOf =
                [this](int row) {
                    return Size { 580, isNewSection(row) < 0 ? 140.f : 202.f };
                },
            .count = [this] { return int(m_cards.size()) / kCardsInRow; },
            .fill = [this](SceneCell& cell, int row) { fillRow(cell, row); } });
    return true;
}

void CardCollect_DetailView::refresh()
{
    if (!m_series)
        return;
    // The counts come first, because showProgress reads them.
    CardCollectManager::Instance()->initCardCollectNum();
    SeriesFacts::showProgress(*scene(), m_series, "collectProgress");
    gatherCards();
    reloadList("cardlist");
}

void CardCollect_DetailView::gatherCards()
{
    auto* album = CardCollectManager::Instance();
    // If the total is 0, m_cards keeps what it had. The last two digits of the id number the
    // series within its category, so 103 gives 3.
    if (album->getCardTotalNumByQuality(album->getCardCollectDetailData().category, m_series % 100, kCardsInRow) > 0)
        m_cards = album->getCardItemsIdArrayByQuality(m_series, kCardsInRow);
}

void CardCollect_DetailView::fillRow(SceneCell& cell, int row) const
{
    auto& header = cell.place("header", "publish/Common/UI/pingji_star2.ccbi");
    const int section = isNewSection(row);
    header.setVisible(section >= 0);
    for (int stars = 1; stars <= 5; ++stars)
        header.setChildVisible(format("star%d", stars), stars == section);

    for (int i = 0; i < kCardsInRow; ++i) {
        const int card = m_cards[size_t(row * kCardsInRow + i)];
        // The handler holds its own copy of the general's id, so it doesn't depend on m_cards,
        // which refresh replaces.
        auto open = [general = Thing { kIconGeneral, generalOfAlbumCard(card) }] { general.open(); };
        showAlbumCard(cell.place(format("kapaipulist_item%d", i + 1), "publish/Common/UI/kapaipu_touxiang_all.ccbi",
                          { { "cardBtn", open } }),
            card);
    }
}

int CardCollect_DetailView::classOfRow(int row) const
{
    auto* info = GeneralManager::Instance()->getGeneralInfoByID(generalOfAlbumCard(m_cards[size_t(row * kCardsInRow)]));
    return info ? int(info->class_()) : -1;
}

int CardCollect_DetailView::isNewSection(int row) const
{
    // Row 0 is tested first, since classOfRow(-1) would read before the start of m_cards. Rows of
    // the classes 5, 5 and 4 give 5, -1 and 4.
    return row == 0 || classOfRow(row) != classOfRow(row - 1) ? classOfRow(row) : -1;
}

void CardCollect_DetailView::onGainRewardRequest()
{
    if (GuideManager::Instance()->showId() == kAlbumGuide)
        tellGuide();
    DataPacketFactory::SendGainCardTreeRewardData(m_series);
}

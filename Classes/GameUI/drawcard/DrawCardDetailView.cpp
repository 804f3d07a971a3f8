/*
 * Pages through the results of a tenfold draw. The index of the current result lives in
 * DrawCardManager: init reads it to choose the first page, and turning a page writes it back. The
 * card button on a page and the detail button both open the result at that index, so they need it
 * to match the visible page.
 */
#include "GameUI/drawcard/DrawCardDetailView.h"

#include "Extensions/ZQPageView.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/GeneralCard.h"
#include "GameUI/common/Placeholders.h"
#include "Model/general.pb.h"
#include "ModelManager/cards/DrawCardManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/things/ContentKinds.h"

using namespace engine;

namespace {

void openSelectedResult()
{
    auto* draws = DrawCardManager::Instance();
    // A negative id means that there's nothing to open. With souls, the soul's details open
    // instead of the general's.
    if (const auto [id, souls] = draws->getResult(draws->getResultIndex()); id >= 0)
        Thing { souls != 0 ? kIconSoul : kIconGeneral, id }.open();
}

void fillResultPage(SceneCell& page, int index)
{
    const auto [id, souls] = DrawCardManager::Instance()->getResult(index);
    page.bind("btn_card", openSelectedResult);
    page.scene()->setLableTTF("number", format("%d/%d", index + 1, DrawCardManager::kResults));
    // A result of class 0 gets no card, and its page shows only the page number.
    auto* card =
        fillPlaceholder(*page.scene(), "nodecard", classOfDrawn(id) ? GeneralCard::createWon(id, souls) : nullptr);
    if (!card)
        return;
    card->setLableTTF("generalLevel", GeneralManager::Instance()->getGeneralInfoByID(id)->classlevel());
    card->setChildVisible("generalLevel", true);
    if (souls != 0)
        card->with<Node>("node_particles", [](Node& target) { GeneralCard::flySouls(target, 250, 0.4f); });
}

}

bool DrawCardDetailView::init()
{
    if (!initCCBRoot("publish/Common/UI/chouka_tian_10_detail.ccbi"))
        return false;
    auto* draws = DrawCardManager::Instance();
    // Read before the list exists, because the list's `selected` handler writes to the same index.
    const int first = draws->getResultIndex();
    showList<SceneCell>("page_view",
        { .file = "publish/Common/UI/chouka_page.ccbi",
            .count = [] { return DrawCardManager::kResults; },
            .fill = fillResultPage,
            .selected = [draws](SceneCell&, int index) { draws->setResultIndex(index); } });
    node<ZQPageView>("page_view").selectPageByIndex(first, false, 0);
    bind({ { "btn_back", &DrawCardDetailView::goBack, kTouchUp }, { "btn_detail", openSelectedResult, kTouchUp } });
    offerSharing();
    offerMoreDraws("cost_1", "cost_10");
    return true;
}

void DrawCardDetailView::goBack()
{
    // The order matters: closing the popups afterwards would also close the view of all ten cards.
    CGame::Instance()->ClosePopups();
    CGame::Instance()->ShowPopup(kTenCardsResultView);
}

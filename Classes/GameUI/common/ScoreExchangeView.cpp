/*
 * Runs the exchange window on top of what a derived class supplies. The list asks offerCount and
 * offerAt for its rows, and a tap on a row's button passes the offer's id to exchange. After the
 * reply, showExchanged updates the points and refills the rows, so remaining times and prices are
 * read anew.
 */
#include "GameUI/common/ScoreExchangeView.h"

#include "Base/TextIds.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ZQIconNode.h"

static constexpr const char* kScoreOffers = "yl_pj_dj_list";

static void unhighlightScoreOffer(SceneCell& cell)
{
    cell.node<engine::Control>("action_btn").setHighlighted(false);
    // The placeholder may be empty or hold another kind of node; the cast then gives null and the
    // icon is skipped.
    if (auto* icon = engine::as<ZQIconNode>(cell.node("iconNode").getFirstChild()))
        icon->unHighlight();
}

bool ScoreExchangeView::init()
{
    if (!loadScene("publish/ui/youli/yl_pj_dj_main.ccbi"))
        return false;
    scene()->setLableBMFont("titlename", kTextExchange);
    bind("closebtn", &Screen::close);
    showList<SceneCell>(kScoreOffers,
        { .file = "publish/ui/youli/yl_pj_dj_list_02.ccbi",
            .cellSize = { 558, 116 },
            .order = engine::TableView::BottomUp,
            .count = [this] { return offerCount(); },
            .fill = [this](SceneCell& cell, int row) { fillRow(cell, row); },
            .unhighlighted = unhighlightScoreOffer });
    return true;
}

void ScoreExchangeView::refresh()
{
    scene()->setLableTTF("yl_pj_dj_prestige", score());
}

void ScoreExchangeView::showExchanged()
{
    refresh();
    reloadList(kScoreOffers); // doesn't scroll, because a second tap in the same place must buy the same thing
}

void ScoreExchangeView::fillRow(SceneCell& cell, int row)
{
    constexpr float kNameWidth = 270;
    const auto offer = offerAt(row);
    auto& file = *cell.scene();
    // The name comes from the icon, so the icon must get its content first. Without an icon, the
    // name isn't written.
    if (auto* icon = fillPlaceholder(file, "iconNode", ZQIconNode::createForRow())) {
        icon->setContent(offer.thing.kind, offer.thing.id, offer.count);
        file.setLableTTF("yl_pj_dj_list_name", icon->getName());
        file.fitChildWidth("yl_pj_dj_list_name", kNameWidth);
    }
    Cost::showPrice(file, "yl_pj_dj_list_prestige", offer.price);
    file.setLableTTF("yl_pj_dj_list_dh_count", offer.timesLeft);
    file.setLableBMFont("content_str", kTextTrade);
    // Captures the id and not the row, so the tap still means the offer shown here if the offers
    // have moved to other rows.
    cell.bind("action_btn", [this, id = offer.id] { exchange(id); });
    // Comes last, so that a derived class can change what was filled in above.
    onRowFilled(file);
}

/*
 * Deals the results of a tenfold draw as small cards that turn over one after another. init calls
 * deal for each result that DrawCardManager holds, and each card gets its place, its delay and its
 * own tap handler. A tap stores the card's index in the manager, where the detail view picks it
 * up.
 */
#include "GameUI/drawcard/Draw10CardResultView.h"

#include "engine/action/actions.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/general.pb.h"
#include "ModelManager/cards/DrawCardManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Pictures.h"

using namespace engine;

namespace {

void showSelectedOfTen()
{
    // Comes first, because it would otherwise close the detail view as well.
    CGame::Instance()->ClosePopups();
    CGame::Instance()->ShowPopup(kCardDrawDetailView);
}

// The cards are dealt in rows of four. The last two are centred in their row.
Point placeOfDealtCard(int index)
{
    // The last row leaves its first column empty. Index 8 takes place 9, which is column 1 of row
    // 2, so x is 140 - 210 = -70 and y is 80 - 320 = -240. Index 9 gets x = 70.
    const int place = index < 8 ? index : index + 1;
    return { float(140 * (place % 4) - 210), float(80 - 160 * (place / 4)) };
}

}

bool Draw10CardResultView::init()
{
    if (!initCCBRoot("publish/Common/UI/chouka_tian_10.ccbi"))
        return false;
    bind({ { "btn_back", leave, kTouchUp }, { "btn_detail", showSelectedOfTen, kTouchUp } });
    offerMoreDraws("cost01", "cost02");
    for (int i = 0; i < DrawCardManager::kResults; ++i)
        deal(i);
    celebrate();
    return true;
}

void Draw10CardResultView::deal(int index)
{
    auto* generals = GeneralManager::Instance();
    const auto [id, souls] = DrawCardManager::Instance()->getResult(index);
    const int quality = classOfDrawn(id);
    auto* card =
        quality ? ZQCCBNode::create(Pictures::commonScene("t_card_" + Pictures::qualityWord(quality))) : nullptr;
    if (!card)
        return;
    card->setLableBMFont("font_name", generals->getGeneralInfoByID(id)->name());
    card->fitChildWidth("font_name", 108);
    card->setSprite("sprite_face", generals->getFaceFullPath(id));
    card->setChildVisible("yuan", souls != 0);
    auto select = [index] {
        // The index must be stored before the detail view opens, because that view reads it in its
        // init.
        DrawCardManager::Instance()->setResultIndex(index);
        showSelectedOfTen();
    };
    card->bind(this, { { "button", select } });

    card->setPosition(placeOfDealtCard(index));
    auto turnOver = Callback<void()>([this, card] {
        card->runAnimationByName("Default Timeline");
        holdMoreDraws();
    });
    // The first card turns after 0.25 seconds and the tenth after 0.25 + 0.9 = 1.15 seconds.
    card->runAction(Sequence::create(Delay::create(0.25f + 0.1f * float(index)), Call::create(turnOver)));
    node("node_cards").addChild(card, quality);
}

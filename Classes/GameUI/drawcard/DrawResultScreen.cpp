/*
 * Fills in what the screens for drawn cards share: headline and sound, sharing, buttons for
 * further draws, and the way back. Results and the kind of draw are read from DrawCardManager on
 * each call, so the functions show whatever it holds at that moment. offerMoreDraws also
 * subscribes the screen to server messages, which run refresh again.
 */
#include "GameUI/drawcard/DrawResultScreen.h"

#include "Base/AudioManager.h"
#include "engine/ui/button.h"
#include "engine/ui/tap.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Cost.h"
#include "GameUI/drawcard/DrawCardView.h"
#include "GameUI/drawcard/DrawTerms.h"
#include "Model/general.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/LoginManager.h"

#include <algorithm>

using namespace engine;

namespace {

void shareDrawnCard()
{
    if (LoginManager::Instance()->checkGuestMode())
        return;
    // Set before the popup opens, so that the scene type is already in place when kSharePhotoView
    // is built.
    ShopManager::Instance()->setShareSceneType(kShareCardDraw);
    CGame::Instance()->ShowPopup(kSharePhotoView, true);
}

}

int classOfDrawn(int generalId)
{
    auto* info = generalId < 0 ? nullptr : GeneralManager::Instance()->getGeneralInfoByID(generalId);
    const int quality = info ? int(info->class_()) : 0;
    // A class outside 1 to 5 counts as no card, so a 6 gives 0 and isn't celebrated as legendary.
    return quality >= 1 && quality <= kLegendClass ? quality : 0;
}

int bestClassDrawn()
{
    auto* draws = DrawCardManager::Instance();
    // A single draw keeps its card in getGeneralID, a tenfold draw in the result slots.
    if (draws->isDraw01Card())
        return classOfDrawn(draws->getGeneralID());
    int best = 0;
    for (int i = 0; i < DrawCardManager::kResults; ++i)
        best = std::max(best, classOfDrawn(draws->getResult(i).general_id));
    return best;
}

void DrawResultScreen::holdMoreDraws()
{
    // The screens name these buttons differently, so names that a scene lacks are skipped.
    for (auto* name : { "btn_again", "btn_10", "btn_draw_01", "btn_draw_10" })
        if (auto* button = scene()->optionalMember<Button>(name))
            holdTaps(*button);
}

void DrawResultScreen::celebrate()
{
    holdMoreDraws();
    const int best = bestClassDrawn();
    // As best is between 0 and 5, exactly one group is visible. Even 0, when there's no card to
    // show, gets the plain one.
    scene()->setChildVisible("grp_plain", best < kEpicClass);
    scene()->setChildVisible("grp_epic", best == kEpicClass);
    scene()->setChildVisible("grp_legend", best == kLegendClass);
    AudioManager::Instance()->PlayEffect(best == kLegendClass ? "draw_legend"
            : best == kEpicClass                              ? "draw_epic"
                                                              : "draw_card");
}

void DrawResultScreen::offerSharing()
{
    scene()->setChildVisible("grp_show", Character::Instance()->getShare());
    bind("btn_share", shareDrawnCard, kTouchUp);
}

void DrawResultScreen::offerMoreDraws(const char* priceOfOne, const char* priceOfTen)
{
    auto* draws = DrawCardManager::Instance();
    // The kind is read at the tap, not when the button is bound.
    bind({ { "btn_draw_01", [=] { draws->drawOnce(); }, kTouchUp },
        { "btn_draw_10", [=] { drawTen(draws->getType()); }, kTouchUp } });
    followDraws(*this);

    // Kinds other than kDrawGodGold show the epic prices. For kDrawTenCommon, for example,
    // DrawTerms::of would give only the defaults, 300 and 0.
    const auto terms = DrawTerms::of(draws->getType() == kDrawGodGold ? kDrawGodGold : kDrawEpic);
    Cost::showPrice(*scene(), priceOfOne, terms.price);
    Cost::showPrice(*scene(), priceOfTen, terms.priceOfTen);
    const bool forTickets = draws->getType() == kDrawTenCommon;
    scene()->setChildVisible("grp_gold", !forTickets);
    scene()->setChildVisible("grp_free", forTickets);
}

void DrawResultScreen::refresh()
{
    scene()->setLableTTF("own_01", drawTickets());
    // Here the real kind is used, so the counter stays hidden for kinds without one.
    DrawTerms::of(DrawCardManager::Instance()->getType()).showCounter(*scene());
}

void DrawResultScreen::leave()
{
    const auto kind = DrawCardManager::Instance()->getType();
    if (kind == kDrawGodFree || kind == kDrawGodGold)
        CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kActivityView);
    else
        ShopManager::Instance()->showDrawCardView(DrawCardView::kDrawTab);
}

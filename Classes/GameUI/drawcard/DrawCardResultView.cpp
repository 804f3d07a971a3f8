/*
 * Presents the result of a single draw and offers the next one. init builds the screen from the
 * general and souls held by DrawCardManager, and two seconds later onResultShowOver plays the
 * general's speech and shows the bubble. refresh chooses the costs and buttons by the kind of
 * draw.
 */
#include "GameUI/drawcard/DrawCardResultView.h"

#include "Base/AudioManager.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/GeneralCard.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/PopGeneralDialog.h"
#include "GameUI/drawcard/DrawTerms.h"
#include "Model/general.pb.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/things/ContentKinds.h"

using namespace engine;

bool DrawCardResultView::init()
{
    if (!initCCBRoot("publish/Common/UI/chouka_tian.ccbi"))
        return false;
    auto* draws = DrawCardManager::Instance();
    // The handler of the detail button keeps its own copy, so it opens this general even if the
    // manager's result changes.
    const Thing general { kIconGeneral, draws->getGeneralID() };
    bind({ { "btn_back", leave, kTouchUp }, { "btn_detail", [=] { general.open(); }, kTouchUp },
        { "btn_again", [=] { draws->drawOnce(); }, kTouchUp },
        { "btn_10", [] { drawTen(kDrawTenCommon); }, kTouchUp } });
    followDraws(*this);
    offerSharing();
    m_bubble = fillPlaceholder(*scene(), "postip", PopGeneralDialog::create());
    showCard();
    celebrate();
    scheduleOnce(&DrawCardResultView::onResultShowOver, 2);
    tellGuideOnEnter();
    return true;
}

void DrawCardResultView::showCard()
{
    auto* draws = DrawCardManager::Instance();
    const int souls = draws->getSouls();
    auto* card = fillPlaceholder(*scene(), "nodecard", GeneralCard::createWon(draws->getGeneralID(), souls));
    if (!card)
        return;
    // Souls mark a general that the player already knew; without souls, the label for a new one
    // appears.
    scene()->setChildVisible(souls > 0 ? "label_known" : "label_new", true);
    if (souls > 0)
        card->with<Node>("node_particles", [](Node& target) { GeneralCard::flySouls(target, 300, 0.4f); });
    card->runAnimationByName("mov");
}

void DrawCardResultView::refresh()
{
    const auto kind = DrawCardManager::Instance()->getType();
    // There are three cases. Ticket draws show the tickets and both draw buttons, kDrawGodFree
    // shows neither a cost nor a draw button, and other kinds show a price and only the button to
    // draw again.
    const bool forTickets = kind == kDrawCommon || kind == kDrawTenCommon;
    const auto terms = DrawTerms::of(kind);
    terms.showCounter(*scene());
    scene()->setChildVisible("node_normal", forTickets);
    scene()->setLableTTF("own_01", drawTickets());
    scene()->setChildVisible("node_special", !forTickets && kind != kDrawGodFree);
    Cost::showPrice(*scene(), "label_special_cost", terms.price);

    scene()->setChildVisible("grp_btn_again", kind != kDrawGodFree);
    scene()->setChildVisible("grp_btn_10", forTickets);
    // With fewer tickets than a tenfold draw has results, the button stays visible but disabled.
    scene()->setBtnEnable("btn_10", drawTickets() >= DrawCardManager::kResults);
    // Has to follow the visibility changes above, because it arranges only the groups that are
    // visible.
    centreVisible(*scene(), { "grp_btn_detail", "grp_btn_again", "grp_btn_10" }, 208);
}

void DrawCardResultView::onResultShowOver(float)
{
    const int id = DrawCardManager::Instance()->getGeneralID();
    auto* info = GeneralManager::Instance()->getGeneralInfoByID(id);
    if (!info)
        return;
    AudioManager::Instance()->PlayEffect(info->speech_sound());
    // The reference is weak, so it's tested here: the bubble may never have been created or may be
    // gone by now.
    if (m_bubble)
        m_bubble->showDialog(id);
}

/*
 * Offers one draw or ten of a single kind, which init fixes from the type set in DrawCardManager.
 * refresh then takes the prices, the free state and the counter from the terms of that kind.
 */
#include "GameUI/drawcard/DrawCardPopup.h"

#include "Base/TextIds.h"
#include "GameUI/common/Cost.h"
#include "GameUI/drawcard/DrawTerms.h"

bool DrawCardPopup::init()
{
    if (!initCCBRoot("publish/Common/UI/chouka_tian_chose_layer.ccbi"))
        return false;
    auto* draws = DrawCardManager::Instance();
    // Any type other than kDrawEpic leaves m_kind at its default, kDrawGodGold.
    if (draws->getType() == kDrawEpic)
        m_kind = kDrawEpic;
    auto drawOne = [kind = m_kind, draws] {
        // The type is set again at the tap, since the manager's type is shared and may have
        // changed meanwhile.
        draws->setType(kind);
        draws->drawOnce();
    };
    bind({ { "btn_back", &Screen::close, kTouchUp }, { "draw_01", drawOne, kTouchUp },
        { "draw_02", [kind = m_kind] { drawTen(kind); }, kTouchUp } });
    if (m_kind == kDrawGodGold)
        scene()->setLableBMFont("titlename", kTextGuestStar);
    followDraws(*this);
    return true;
}

void DrawCardPopup::refresh()
{
    const auto terms = DrawTerms::of(m_kind);
    Cost::showPrice(*scene(), "cost_01", terms.price);
    Cost::showPrice(*scene(), "cost_02", terms.priceOfTen);
    scene()->setChildVisible("node_pay", !terms.isFree);
    scene()->setChildVisible("node_free", terms.isFree);
    terms.showCounter(*scene());
}

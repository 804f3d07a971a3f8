#include "GameUI/drawcard/DrawCardPopup.h"

#include "GameUI/common/Cost.h"
#include "GameUI/drawcard/DrawTerms.h"

bool DrawCardPopup::init()
{
    if (!initCCBRoot("publish/Common/UI/chouka_tian_chose_layer.ccbi"))
        return false;
    auto* draws = DrawCardManager::Instance();
    const auto kind = draws->getType() == kDrawEpic ? kDrawEpic : kDrawGodGold;
    auto drawOne = [=] {
        draws->setType(kind);
        draws->drawOnce();
    };
    bind({ { "btn_back", &Screen::close, kTouchUp }, { "draw_01", drawOne, kTouchUp },
        { "draw_02", [=] { drawTen(kind); }, kTouchUp } });

    if (kind == kDrawGodGold)
        scene()->setLableBMFont("titlename", STR_CONST(659));
    const auto terms = DrawTerms::of(kind);
    Cost::showPrice(*scene(), "cost_01", terms.price);
    Cost::showPrice(*scene(), "cost_02", terms.priceOfTen);
    scene()->setChildVisible("node_pay", !terms.isFree);
    scene()->setChildVisible("node_free", terms.isFree);
    terms.showCounter(*scene());
    return true;
}

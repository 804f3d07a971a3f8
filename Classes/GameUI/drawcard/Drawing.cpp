// Registers the screens for drawing cards, and the store.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/drawcard/Draw10CardResultView.h"
#include "GameUI/drawcard/DrawCardDetailView.h"
#include "GameUI/drawcard/DrawCardPopup.h"
#include "GameUI/drawcard/DrawCardResultView.h"
#include "GameUI/drawcard/DrawCardView.h"
#include "GameUI/drawcard/DrawCardWowView.h"

// Binds each view ID to its class, so that other code can open these screens by ID alone. This has
// to run before the first of them is opened. Note that kRareCardView stands for DrawCardWowView.
void addDrawing()
{
    ViewRegistry::add<DrawCardView>(kCardDrawView);
    ViewRegistry::add<DrawCardPopup>(kCardDrawPopupView);
    ViewRegistry::add<DrawCardWowView>(kRareCardView);
    ViewRegistry::add<DrawCardResultView>(kCardDrawResultView);
    ViewRegistry::add<Draw10CardResultView>(kTenCardsResultView);
    ViewRegistry::add<DrawCardDetailView>(kCardDrawDetailView);
}

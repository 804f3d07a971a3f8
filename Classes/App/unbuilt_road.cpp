// What a new player passes on the way into the game and isn't built yet: the campaign's map. It has ended as
// soon as it has begun. The feature takes the place of these lines.

#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "Framework/ZQView.h"

using namespace engine;

namespace {

class MapLeft : public ZQView {
public:
    void onEnter() override
    {
        ZQView::onEnter();
        scheduleOnce(&MapLeft::goHome, 0);
    }

private:
    void goHome(float)
    {
        log("The campaign's map isn't built yet: home");
        CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kHomeView);
    }
};

}

void addUnbuilt()
{
    ViewRegistry::add(kCampaignMapView, [] { return make<MapLeft>(); });
}

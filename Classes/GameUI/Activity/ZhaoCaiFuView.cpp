// The panel of the fortune talisman, which turns gold into silver a few times a day.

#include "Base/TextIds.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Hub.h"
#include "ModelManager/activities/ActivityManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/trade/ShopManager.h"
#include "network/protocol/ServerCommand.h"

namespace {

// Two sources feed this panel separately. The player's gold and silver come from Character and are
// redrawn by refresh() when user data arrives, while the terms of the talisman come from
// ShopManager and are drawn by onInfo() when a detail message arrives.
class ZhaoCaiFuView : public HubPanel {
public:
    bool init() override
    {
        if (!loadScene("publish/ui/youli/zcfu_view.ccbi"))
            return false;
        // Fills the labels from an empty info first, so they don't show the scene file's sample
        // content until the first detail message.
        onInfo({});
        bind({ { "mix", &ZhaoCaiFuView::onButtonClick } });
        listen({ ZQCMD_CSC_USERINFO_SYN }, &Screen::refresh);
        listen({ ZQCMD_CSC_ZHAOCAIFU_DETAIL }, [this] { onInfo(ShopManager::Instance()->getZhaoCaiInfo()); });
        return true;
    }
    void SelectCallBackFunc() override { ShopManager::Instance()->requestZhaoCaiFu(); }
    void refresh() override
    {
        scene()->setLableTTF("gold", Character::Instance()->getGoldString());
        scene()->setLableTTF("silver", Character::Instance()->getSilverString());
    }

private:
    void onInfo(const _stZhaoCaiInfo& info)
    {
        scene()->setLableBMFont("left_time", StringManager::Format(kTextTalismansLeftToday, info.leftTimes));
        Cost::showPrice(*scene(), "gold_cost", info.goldCost);
        scene()->setLableTTF("silver_get", info.silverGet);
    }
    // Plays the animation at once, without waiting for a reply. The price and the remaining uses
    // change only when a detail message leads to onInfo().
    void onButtonClick()
    {
        ShopManager::Instance()->requestZhaoCaiFuBuy();
        scene()->runAnimationByName("shine");
    }
};

}

void addTalisman()
{
    activityPanel(kTalismanPanel) = { .create = [](int) { return engine::make<ZhaoCaiFuView>(); } };
}

// The hub of the adventures. After a battle, the game returns here, and the panel of the adventure opens again.

#include "engine/base/format.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Hub.h"
#include "GameUI/common/Placeholders.h"
#include "Model/activity.pb.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/adventures/YouliManager.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

// The guides that lead to this hub, with the adventure that each one is about.
constexpr std::pair<int, AdventureId> kGuidedModes[] = { { kRobberyGuide, kRobberyAdventure },
    { kTowerGuide, kTowerAdventure }, { kEarthVeinsGuide, kEarthVeinsAdventure },
    { kTrialCaveGuide, kTrialCaveAdventure } };

class YouliMainScene : public Hub {
public:
    bool init() override;
    void onEnter() override;
    void onForGround() override;
    void refresh() override { refreshIcons(); }

private:
    static YouliManager* modes() { return YouliManager::Instance(); }
    static int guidedMode(); // the adventure that the running guide is about; negative if there's none

    int iconCount() const override { return modes()->getTotalActivityCount(); }
    const Entry* entryAt(int index) const override { return modes()->getActivityInfoByShownIndex(index); }
    int chosen() const override { return modes()->getCurrent(); }
    void choose(int index) override { modes()->setCurrent(index); }
    HubBadge badgeOf(const Entry& entry) const override;
    void showPanel(const Entry& entry) override;
    void showCover(const Entry& entry) override;
};

bool YouliMainScene::init()
{
    if (!Hub::init())
        return false;
    // These messages can change a red dot. They report the day's counts, the tower's tickets and prizes, the count of
    // the wandering road, and fights that the player has bought.
    listenDebounced(
        { ZQCMD_SC_ACTIVITYS_SYN, ZQCMD_SC_USERBAG_SYN, ZQCMD_QUERY_PROGRESS, ZQCMD_VMK_EXCHANGE,
            ZQCMD_VMK_EXCHANGE_QUERY, ZQCMD_VMK_RANK_REWARD, ZQCMD_CSC_YUNYOU_ALL_STAGE_INFO, ZQCMD_CSC_BOSS_CNT },
        &Screen::refresh);
    return true;
}

void YouliMainScene::onEnter()
{
    Hub::onEnter();
    modes()->sortActivityByUiid();
    reloadListFromStart(kList);
    const int mode = guidedMode(), current = modes()->getCurrent();
    const int index = mode < 0 ? current : modes()->getActivityShownIndex(mode);
    if (index < 0 || index == current)
        setSelectIndex(current);
    else
        modes()->setCurrent(index);
    if (mode >= 0)
        tellGuide();
    holdForGuide({ kList });
}

void YouliMainScene::onForGround()
{
    auto* guide = GuideManager::Instance();
    if (guidedMode() >= 0 && !(guide->showId() == kRobberyGuide && guide->showStep() == 11))
        tellGuide();
}

int YouliMainScene::guidedMode()
{
    for (auto [guide, mode] : kGuidedModes)
        if (GuideManager::Instance()->showId() == guide)
            return mode;
    return -1;
}

HubBadge YouliMainScene::badgeOf(const Entry& entry) const
{
    auto& badge = adventureMode(entry.id()).badge;
    return badge ? badge() : HubBadge {};
}

void YouliMainScene::showPanel(const Entry& entry)
{
    if (auto& mode = adventureMode(entry.id()); mode.panel)
        addPanel(mode.panel(), mode.place);
}

void YouliMainScene::showCover(const Entry& entry)
{
    auto* closed = addCover("publish/ui/youli/yl_no_view.ccbi", entry);
    if (!closed)
        return;
    auto size = closed->getChildContentSize("yl_no_view_bg");
    auto* picture = ZQCCBNode::create(format("publish/ui/youli/%s.ccbi", entry.closepicid().c_str()));
    if (fillPlaceholder(*closed, "yl_no_view_bg", picture))
        picture->setPosition(size.width / 2, size.height / 2);
}

}

void addAdventures()
{
    ViewRegistry::add<YouliMainScene>(kAdventureView);
    featureHooks().adventureNews = [] { return YouliManager::Instance()->isActivityHint(); };
    featureHooks().selectAdventure = [](int mode) { return YouliManager::Instance()->select(mode); };
    featureHooks().selectAdventureEntry = [](int index) { YouliManager::Instance()->setCurrent(index); };
}

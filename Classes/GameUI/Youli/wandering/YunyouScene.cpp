// The map of the wandering road. The hub of the adventures and the hub of the activities can both show it as a panel.
// The map is updated when the panel opens and after a reconnect, but not in between.

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Hub.h"
#include "GameUI/common/Placeholders.h"
#include "Model/yunyou.pb.h"
#include "ModelManager/activities/ActivityManager.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/adventures/YouliManager.h"
#include "ModelManager/adventures/YunyouManager.h"
#include "ModelManager/Character.h"
#include "network/commands/Replies.h"

using namespace engine;

namespace {

// A place is known by its index in the static table. The same number finds its row, its progress
// and the stage to open, while the row's position() only says which holder of the map shows it.
class YunyouScene : public HubPanel, public ScrollViewDelegate {
public:
    bool init() override;
    void refresh() override;

private:
    static YunyouManager* road() { return YunyouManager::Instance(); }
    static void onClickSceneBtn(int index);
    ScrollView& window() const { return node<ScrollView>("scrollviewnode"); }
    void showCount();
    bool showPlace(const yunyou::YunYouInfo& row, int index); // returns false if the map's scene file lacks this place
    void scrollViewDidScroll(ScrollView* view) override;
    void onClickRight();

    LoadedSheets m_sheets { "publish/ui/youli/yl0.plist", "publish/ui/youli/yl1.plist" };
    WeakRef<ZQCCBNode> m_map;
};

bool YunyouScene::init()
{
    if (!loadScene("publish/ui/youli/yunyou_ui.ccbi"))
        return false;
    bind("rightbtn", &YunyouScene::onClickRight);
    // This reply rewrites the count alone. The markers keep their look until refresh() builds them
    // again.
    listen({ ZQCMD_CSC_YUNYOU_ALL_STAGE_INFO }, &YunyouScene::showCount);
    m_map = ZQCCBNode::create("publish/ui/youli/yunyou_map.ccbi");
    // Without the map the panel still opens and shows the count. showPlace() then returns false
    // for the first row, which ends the loop in refresh().
    if (!m_map)
        return true;
    m_map->setAnchorPoint({ 0, 0 });
    window().addChild(m_map.get());
    window().setContentSize(m_map->getContentSize());
    window().setDelegate(this);
    return true;
}

void YunyouScene::refresh()
{
    showCount();
    // The table ends at the first null row. A place without a holder also ends the loop, so the
    // rows after it aren't shown even if the map has holders for them.
    for (int index = 0; auto* row = road()->getYunyouInfoStatic(index); ++index)
        if (!showPlace(*row, index))
            break;
}

void YunyouScene::showCount()
{
    scene()->setLableTTF("countlabel", format("%d/%d", road()->getFightTimes(), road()->getFightTotalTimes()));
}

bool YunyouScene::showPlace(const yunyou::YunYouInfo& row, int index)
{
    const auto holder = format("place%d", row.position());
    if (!m_map || !m_map->hasMember(holder))
        return false;
    m_map->setChildVisible(holder, true);
    if (auto* marker = fillPlaceholder(*m_map, holder, ZQCCBNode::create("publish/ui/youli/yunyou_guanka.ccbi"))) {
        // A null state means that the stage is still closed. Its icon is grey, and a tap on it
        // only gives a tip.
        auto* state = road()->getYunyouDataDynamicById(index);
        marker->setSpriteFrame("iconname", row.icon() + ".png");
        marker->setSpriteGray("iconname", !state);
        marker->setSpriteFrame("iconbg", format("%s.png", YunyouManager::progressOf(state).mark));
        // The button keeps the index and not the row or the state, so a tap checks the data of
        // that moment.
        marker->bind(this, { { "scenebtn", [index] { onClickSceneBtn(index); } } });
    }
    return true;
}

void YunyouScene::onClickSceneBtn(int index)
{
    auto* row = road()->getYunyouInfoStatic(index);
    if (!row)
        return;
    // The level is checked first, so a player below the limit learns the level needed even if the
    // stage is closed too. With a limit of 30, level 30 passes and level 29 gets the tip.
    if (int64_t(row->level_limit()) > Character::Instance()->getLevel())
        return tip(StringManager::Format(kTextStageNeedsLevel, int(row->level_limit())));
    if (!road()->getYunyouDataDynamicById(index))
        return tip(kTextStageClosed);
    // ShowPopup gets only the id of the view, so the choice must be in the manager before the
    // call.
    road()->setCurStageId(uint32_t(index));
    CGame::Instance()->ShowPopup(kWanderingStageView);
}

void YunyouScene::scrollViewDidScroll(ScrollView* view)
{
    // The offset is 0 at the left end and lowest at the right end. In between, the button stays as
    // it is, so it returns only when the map is back at the left end.
    if (const float x = view->getContentOffset().x; x == 0 || x == view->minContainerOffset().x)
        scene()->setChildVisible("rightbtn", x == 0);
}

void YunyouScene::onClickRight()
{
    constexpr float kPointsASecond = 460;
    const float end = window().minContainerOffset().x;
    // Dividing the distance by the speed makes the map move equally fast from anywhere: from 0 to
    // -920 takes 2 seconds, from -460 to -920 takes 1.
    window().setContentOffsetInDuration({ end, 0 }, (window().getContentOffset().x - end) / kPointsASecond);
    scene()->setChildVisible("rightbtn", false);
}

}

void addWandering()
{
    adventureMode(kWanderingAdventure) = { .panel = [] { return make<YunyouScene>(); },
        .badge =
            [] {
                // The badge counts the fights that are left: 3 of 10 fights give "3/10" on the
                // panel and 7 here.
                auto* road = YunyouManager::Instance();
                return HubBadge { road->getFightTotalTimes() - road->getFightTimes() };
            } };
    activityPanel(kWanderingPanel) = { .create = [](int) { return make<YunyouScene>(); } };
    // The parsers belong to the manager and are registered apart from the scene, so replies update
    // the data and the badge without an open panel.
    onReply(&YunyouManager::parse_ZQCMD_CSC_YUNYOU_ALL_STAGE_INFOSC);
    onReply(&YunyouManager::parse_ZQCMD_CSC_YUNYOU_ONE_STAGE_INFOSC);
}

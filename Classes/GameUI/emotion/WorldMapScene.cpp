/*
 * Builds the world map once and then brings its houses up to date whenever the data changes.
 * buildMap gives each house the index of its place as a tag, and later updates and taps use that
 * index to find the place. Three server messages lead to refresh, which updates the houses, the
 * energy bar and the event icons. A tap on an open place switches to the view of that place; on a
 * closed one it shows a hint.
 */
#include "GameUI/emotion/WorldMapScene.h"

#include "engine/base/log.h"
#include "engine/draw/sprite.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/ExpBar.h"
#include "GameUI/emotion/AdmireAddBar.h"
#include "GameUI/emotion/EmotionGeneralPanel.h"
#include "Model/scenario.pb.h"
#include "Model/worldmap.pb.h"
#include "ModelManager/affection/AffectionRequests.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/affection/WorldMapManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/NoticeManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

constexpr float kValleyEnd = -320; // the scroll offset at which the right edge is visible

// How each kind of event is shown. `icon` appears at the screen's edge as long as there are events of this kind. The
// node `group` marks each house where such an event takes place.
struct EventMark {
    int kind;
    const char *holder, *icon, *group, *timer;
};
constexpr EventMark kEventMarks[] = {
    { kBossEvent, "event1", "icon02_boss.png", "grp_boss", "bosstimer" },
    { kStoryEvent, "event2", "icon02_tanhao.png", "grp_event", "eventtimer" },
    { kDateEvent, "event3", "icon02_love.png", "grp_love", "lovetimer" },
};

// Marks the events of a place that are still running and reports the expired ones. It only ever
// shows marks, so the caller has to hide the old ones first.
void showEventsOver(ZQCCBNode& house, const worldmap::scenariodata& place)
{
    for (auto& stage : place.hidestage_data()) {
        // Despite its name, remain_time is compared with the clock, so it's the time at which the
        // event ends. With an end at 1000 and a clock at 940, the timer starts at 60.
        auto left = stage.remain_time() - CGame::Instance()->GetTime();
        log("scenario hide: sceid = %d hideStageId = %d type = %d left_time = %d", place.scenario_id(),
            stage.stage_id(), stage.stage_type(), left);
        if (left < 0) {
            // An expired event isn't marked but is reported to the manager, once for each pass
            // over the houses.
            WorldMapManager::Instance()->decEventNum(stage.stage_type());
        } else if (auto* mark = firstWith(kEventMarks, &EventMark::kind, stage.stage_type())) {
            // If a house has two events of the same kind, they share one mark, and the timer shows
            // the one that comes later in the list.
            house.setChildVisible(mark->group, true);
            house.setLabelTimerCnt(mark->timer, int(left));
        }
    }
}

// Runs again on the same house at each refresh, so it sets marks to hidden as well as to visible.
// A place without state from the server is treated as closed and has no events or drops.
void initMapNode(ZQCCBNode& house, const scenario::scenarioInfo& info)
{
    auto* state = WorldMapManager::Instance()->getScenarioDataById(info.id());
    showVerticalText(house, "scenarioname", info.name());
    if (auto words = info.backgrdnamedes() + ".png"; FrameCache::frame(words))
        house.setSpriteFrame("iconname", words);
    auto picture = info.scenarioicon() + ".png";
    // Falls back to a general picture if the place's own one isn't loaded. The title above has no
    // such fallback and simply keeps its present picture.
    house.setSpriteFrame("iconbg", FrameCache::frame(picture) ? picture : "icon_chengzheng.png");
    for (auto* sprite : { "iconname", "iconbg" })
        house.setSpriteGray(sprite, !state || !state->opened_state());

    house.setChildVisible("grp_jealous", EmotionManager::Instance()->hasJealousInScenario(info.id()));
    house.setChildVisible("goldenDrop", state && state->frienddrop_list_size() > 0);
    for (auto& mark : kEventMarks)
        house.setChildVisible(mark.group, false);
    if (state)
        showEventsOver(house, *state);
}

}

bool WorldMapScene::init()
{
    if (!loadScene("publish/Scene/wordmap_ui.ccbi"))
        return false;
    m_music = "zhujiemian";
    bind("rightbtn", &WorldMapScene::onClickRight);
    buildMap();
    m_panel = addPanelAndAdmireBar(*this);
    listen({ ZQCMD_SC_SCENARIO_SYN, ZQCMD_SC_EMOTION_SYNC, ZQCMD_CSC_USERINFO_SYN }, &Screen::refresh);
    tellGuideOnEnter({ "scrollviewnode" });
    return true;
}

// Creates a house for each place. The map's scene file has a limited number of sites for houses; if the table has more
// places than that, the last ones aren't shown.
void WorldMapScene::buildMap()
{
    auto* map = ZQCCBNode::create("publish/Scene/wordmap.ccbi");
    if (!map)
        return;
    auto& view = node<ScrollView>("scrollviewnode");
    map->setPosition(960, 400);
    view.addChild(map);
    view.setContentSize({ 960, 960 });
    view.setDelegate(this);

    for (int i = 0; i < WorldMapManager::Instance()->getWorldMapInfoList().scenarioinfos_size(); ++i) {
        // The sites are numbered from 1 and the table from 0, so the first entry goes to "place1".
        // The loop stops at the first site or house that is missing.
        auto* site = map->optionalMember(format("place%d", i + 1));
        auto* house = site ? ZQCCBNode::create("publish/Scene/wordmap_house03.ccbi") : nullptr;
        if (!house)
            break;
        house->bind(this, { { "scenebtn", [this, i] { onClickSceneBtn(i); } } });
        site->setVisible(true);
        // The tag is the index in the table of places. reloadMapNode finds the house's data by it.
        site->addChild(house, 0, i);
        m_houses.push_back(house);
    }
}

void WorldMapScene::onEnter()
{
    DataPacketFactory::SendEnterScenario();
    Screen::onEnter();
    EmotionManager::Instance()->setHasNewFriend(false);
    NoticeManager::Instance()->chechClearFunctionFirstIn(kWorldMapFeature);
}

void WorldMapScene::refresh()
{
    // Goes first, because it reports the expired events before the numbers of events are read
    // below.
    reloadMapNode();
    auto* player = Character::Instance();
    ExpBar::show(*scene(), "valueprogress", "valuenum", player->getEnergy(), player->getEnergyMax());
    for (auto& mark : kEventMarks) {
        int waiting = WorldMapManager::Instance()->getEventNum(mark.kind);
        auto& icon = place(mark.holder, "publish/Scene/icon_all.ccbi");
        // The icon is only hidden when nothing is waiting. Its picture and number are set in any
        // case.
        icon.setVisible(waiting > 0);
        icon.setSpriteFrame("icon", mark.icon);
        icon.setLableTTF("eventnum", waiting);
    }
}

void WorldMapScene::reloadMapNode()
{
    auto* map = WorldMapManager::Instance();
    // Resets the count of expired events, because initMapNode counts them again.
    map->clearDec();
    for (auto* house : m_houses)
        if (auto* info = atIndex(map->getWorldMapInfoList().scenarioinfos(), house->getTag()))
            initMapNode(*house, *info);
}

void WorldMapScene::onClickSceneBtn(int index)
{
    // The panel can block taps on the map for a while.
    if (m_panel->pauseInteract())
        return;
    auto* map = WorldMapManager::Instance();
    int id = map->getScenarioIdByIndex(index);
    if (map->isScenarioOpen(id)) {
        // The place is stored before the view changes, so that it's already set when the new view
        // is created.
        EmotionManager::Instance()->setcurScenarioID(id);
        CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kAffectionPlaceView);
    } else if (auto* info = map->getScenarioInfoById(id)) {
        tip(info->tips());
    }
}

void WorldMapScene::scrollViewDidScroll(ScrollView* view)
{
    // The offset runs from 0 at the left edge down to -320 at the right edge. The button
    // disappears once the end is reached.
    scene()->setChildVisible("rightbtn", view->getContentOffset().x > kValleyEnd);
}

void WorldMapScene::onClickRight()
{
    // Further taps are ignored until onRightAniOver clears the flag, so a running scroll isn't
    // started again.
    if (std::exchange(m_scrolling, true))
        return;
    auto& view = node<ScrollView>("scrollviewnode");
    // The time shrinks with the distance that is left: half a second from offset 0, a quarter of a
    // second from -160.
    float seconds = 0.5f * (1 - view.getContentOffset().x / kValleyEnd);
    view.setContentOffsetInDuration({ kValleyEnd, 0 }, seconds);
    scheduleOnce(&WorldMapScene::onRightAniOver, seconds);
}

/*
 * Runs a place from entry to exit. onEnterScenario() reloads the data and then takes one of three
 * ways: straight into a meeting, a request to begin a date, or the list of residents.
 * reloadVisitData() fills m_date and m_residents from the server's state, and showResidents()
 * draws them. While a date request is open the list stays hidden, until showList() or
 * delayShowDateStory() ends the wait. Taps on residents and on the back button are ignored while
 * m_panel is open or moving.
 */
#include "GameUI/emotion/EmotionScene.h"

#include "Base/SafeFileName.h"
#include "Base/TextIds.h"
#include "engine/action/actions.h"
#include "Extensions/ZQChooser.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/emotion/AdmireAddBar.h"
#include "GameUI/emotion/EmotionEntryScene.h"
#include "GameUI/emotion/EmotionGeneralPanel.h"
#include "GameUI/emotion/VisitPageCell.h"
#include "Model/date.pb.h"
#include "Model/scenario.pb.h"
#include "Model/worldmap.pb.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/affection/WorldMapManager.h"
#include "network/DataPacketCache.h"
#include "network/protocol/ServerCommand.h"
#include "story/StoryScene.h"

using namespace engine;

namespace {

// Gives the place's description, such as its name, background and residents. placeState() gives
// its state for the same id. Either can be null, so callers check.
const scenario::scenarioInfo* currentPlace()
{
    return WorldMapManager::Instance()->getScenarioInfoById(EmotionManager::Instance()->getcurScenarioID());
}

// Returns null if the general isn't at this place now.
const EmotionAdmireInfo* presentGeneral(int id)
{
    auto* general = EmotionManager::Instance()->getEmotionAdmireInfoByID(id);
    return general && general->onboard() ? general : nullptr;
}

// Rounds up: no residents give 0 pages, kSeats residents give 1, and kSeats + 1 give 2.
int pagesFor(const std::vector<int>& residents)
{
    return (int(residents.size()) + VisitPageCell::kSeats - 1) / VisitPageCell::kSeats;
}

void backToWorldMap()
{
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kWorldMapView);
}

}

const worldmap::scenariodata* EmotionScene::placeState()
{
    return WorldMapManager::Instance()->getScenarioDataById(EmotionManager::Instance()->getcurScenarioID());
}

bool EmotionScene::init()
{
    if (!loadScene("publish/Scene/wordscene_ui.ccbi"))
        return false;
    m_music = "zhujiemian";
    // The handlers below and onEnterScenario() use m_panel without a null check, so it has to
    // exist before them.
    m_panel = addPanelAndAdmireBar(*this);
    bind("backbtn", [this] {
        if (!m_panel->pauseInteract())
            backToWorldMap();
    });
    setUpPages();
    setUpVisitors();
    listen({ ZQCMD_SC_SCENARIO_SYN }, &EmotionScene::reloadFriendVisitData);
    listen({ ZQCMD_SC_EMOTION_SYNC }, &EmotionScene::reloadVisitData);
    listen({ kBackInGame }, &EmotionScene::onBackInGame);
    return true;
}

void EmotionScene::setUpPages()
{
    // Starts with 0 dots. showResidents() sets the real number when the residents are known.
    m_dots = fillPlaceholder(*scene(), "choose", ZQChooser::create(0, "publish/Common/UI/common_m.plist"));
    auto visit = [this](int general) {
        if (!m_panel->pauseInteract())
            onVisitGeneral(general, true);
    };
    Screen::showList<VisitPageCell>("visitnode",
        { .cellSize = VisitPageCell::kSize,
            .count = [this] { return pagesFor(m_residents); },
            .fill =
                [this, visit](VisitPageCell& cell, int page) {
                    // The span starts at the page's first resident but runs to the end of the
                    // list, so it can hold more residents than the page has seats.
                    cell.setVisitInfos(std::span(m_residents).subspan(size_t(page * VisitPageCell::kSeats)), visit);
                },
            .scrolled =
                [this] {
                    // The offset becomes negative as the list scrolls to the right. A pull beyond
                    // the first page makes it positive, and max() keeps that at 0. An offset of
                    // -2.5 page widths gives 2.5, so the dot with index 2 is selected.
                    float passed = std::max(-node<ScrollView>("visitnode").getContentOffset().x, 0.0f);
                    if (m_dots)
                        m_dots->setSelectIndex(int(passed / VisitPageCell::kSize.width));
                } });
}

void EmotionScene::onEnter()
{
    Screen::onEnter();
    onEnterScenario();
}

void EmotionScene::onExit()
{
    EmotionManager::Instance()->clearEntryScene();
    Screen::onExit();
}

void EmotionScene::onEnterScenario()
{
    auto* affection = EmotionManager::Instance();
    // This function also runs after a reconnect, when the panel may be open, so the panel is
    // closed first.
    m_panel->hidePanel();
    // Has to run before the decisions below, because it sets m_date, which delayShowDateStory()
    // needs later and showList() discards.
    reloadVisitData();
    reloadFriendVisitData();
    if (auto* info = currentPlace()) {
        showVerticalText(*scene(), "titlelabel", info->name());
        // The name becomes part of a file path, so it is used only if it passes this check.
        // Otherwise the picture stays as it is.
        if (isSafeFileName(info->backgrdname()))
            scene()->setSprite("emotionbg", "publish/Scene/" + info->backgrdname() + ".png");
    }
    scene()->runAnimationByName("out");

    if (affection->getDirectVisit()) {
        // Cleared before the test, so a direct visit is tried once even if the general turns out
        // to be elsewhere. In that case the normal entry continues below.
        affection->setDirectVisit(false);
        auto* general = affection->getCurEmotionAdmireInfo();
        if (general && general->senearioID() == affection->getcurScenarioID())
            return onVisitGeneral(general->generalID(), false);
    }
    // True means that a request is on its way. The list then stays hidden, because the reply
    // decides whether the list or the date comes next.
    bool dateBegins = askToBeginDate();
    tellGuide();
    holdForGuide({ "visitnode" });
    if (!dateBegins)
        showList();
}

// Requests that were lost with the connection are never answered. So an open story stops waiting for the reply to the
// player's choice. If no story is open, asks the server again whether a date may begin.
void EmotionScene::onBackInGame()
{
    if (!withView<StoryScene>(kStoryView, [](auto& story) { story.setCurStepOver(); }) && !EmotionEntryScene::current())
        onEnterScenario();
}

void EmotionScene::reloadVisitData()
{
    auto* info = currentPlace();
    // Without both the state and the description, the old residents and date are kept. The
    // counters below are refreshed in either case.
    if (auto* state = placeState(); state && info) {
        m_date.reset();
        for (auto& stage : state->hidestage_data())
            if (stage.stage_type() == kDateEvent)
                m_date = { stage.stage_id(), stage.general_id(), info->id() };
        m_residents.clear();
        std::ranges::copy_if(info->generalid(), std::back_inserter(m_residents), [](int id) { return id > 0; });
        // Keeps the order within both groups: if 7 is away, the residents 5, 7, 9 become 5, 9, 7.
        // Those who are present therefore fill the first pages.
        std::ranges::stable_partition(m_residents, presentGeneral);
        reloadDrops();
    }
    auto* affection = EmotionManager::Instance();
    scene()->setLableTTF("date_num", format("%d/%d", affection->getAskDateCnt(), affection->getDateLimitTot()));
    scene()->setLableTTF("chat_num", format("%d/%d", affection->getChatedCnt(), affection->getChatLimitTot()));
    showResidents();
}

// Counts only the residents who are present, but shows the count out of all of them, for example
// "2/3". An active general takes precedence over a new one in the label.
void EmotionScene::showResidents()
{
    int present = 0;
    bool active = false, fresh = false;
    for (int id : m_residents)
        if (auto* general = presentGeneral(id)) {
            ++present;
            active |= general->isactive();
            fresh |= general->isnew();
        }
    scene()->setLableTTF("visitcount", format("%d/%d", present, m_residents.size()));
    scene()->setChildVisible("newicon", active || fresh);
    scene()->setLableTTF("newlabel", active ? kTextEvent : fresh ? kTextNew : kTextVisitPlace);

    const int pages = pagesFor(m_residents);
    if (m_dots) {
        m_dots->setVisible(pages > 1);
        m_dots->setCount(pages);
    }
    reloadList("visitnode");
}

// Also drops m_date, so a later delayShowDateStory() finds no date and just shows the list again.
void EmotionScene::showList()
{
    scene()->runAnimationByName("Default Timeline");
    m_date.reset();
}

// Asks the server whether the arranged date may begin at this place. Only the server knows whether the player has
// enough energy, because a date that was interrupted has already been paid for. Normally the server's list has only one
// date here. If there are several, the request is about the first one that hasn't expired.
bool EmotionScene::askToBeginDate()
{
    auto* affection = EmotionManager::Instance();
    auto* state = placeState();
    if (!state || affection->getDateScenarioID() != state->scenario_id())
        return false;
    for (auto& stage : state->hidestage_data()) {
        auto* date = stage.stage_type() == kDateEvent ? affection->getDateStageInfoByID(stage.stage_id()) : nullptr;
        // Skips stages that aren't dates, dates without a story and expired ones. Despite its
        // name, remain_time is compared with the current time, so it is a moment and not a
        // duration.
        if (!date || date->storyid() < 1 || stage.remain_time() <= CGame::Instance()->GetTime())
            continue;
        affection->sendReqEnterDate(state->scenario_id(), date->storyid());
        return true;
    }
    return false;
}

// Takes the date out of m_date, so it can begin only once. If there is none, the list appears; if
// the date can't be entered, the player returns to the world map.
void EmotionScene::delayShowDateStory()
{
    auto date = std::exchange(m_date, std::nullopt);
    if (!date)
        showList();
    else if (!EmotionManager::Instance()->onEnterDate(date->stage, date->general, date->place))
        backToWorldMap();
}

void EmotionScene::onVisitGeneral(int general, bool slide)
{
    auto* affection = EmotionManager::Instance();
    // The general may have left since the row was drawn, so presence is tested again at the tap.
    // The current general is then reset to -1.
    if (!presentGeneral(general)) {
        tip(kTextGeneralAway);
        return affection->setcurGeneralID(-1);
    }
    // The popups of a meeting read the current general from the manager, so it is set before the
    // meeting is created.
    affection->setcurGeneralID(general);
    if (slide) {
        scene()->getAnimationManager()->stop(); // the list may still be moving onto the screen
        for (auto* member : { "listpanel", "signs" })
            scene()->setChildVisible(member, false);
        node("pos_panel").runAction(MoveBy::create(0.2f, { -174, 0 }));
    }
    // If no meeting can be created, onListIn() runs at once and brings the list back, since the
    // slide above may have hidden it.
    if (auto* meeting = affection->createEntryScene<EmotionEntryScene>())
        addChild(meeting);
    else
        onListIn();
}

// Unlike showList(), this leaves m_date alone.
void EmotionScene::onListIn()
{
    EmotionManager::Instance()->clearEntryScene();
    scene()->runAnimationByName("Default Timeline");
}

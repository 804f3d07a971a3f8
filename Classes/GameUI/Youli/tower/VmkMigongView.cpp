/*
 * Draws a maze floor and turns presses on its buttons into calls to VermoskaManager, which keeps
 * the tower's progress. The middle of the hall holds either the layer with the buttons for moving
 * on or an encounter, so showMoveView and showEvent each take the other away. A move plays a
 * temporary copy of the hall over the background, and moveComplete tells the manager that it has
 * ended. m_shown remembers the pictures of the current place, because the next move needs them as
 * the place left behind.
 */
#include "GameUI/Youli/tower/VmkMigongView.h"

#include "Base/AudioManager.h"
#include "Base/TextIds.h"
#include "engine/action/actions.h"
#include "engine/file/files.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/Youli/tower/VmkEventView.h"
#include "ModelManager/adventures/VermoskaManager.h"

using namespace engine;

namespace {

constexpr const char* kMazeHall = "publish/ui/youli/yl_vmk_mg_ani1.ccbi";
constexpr const char* kMazeBackground = "yl_vmk_mg_view_background";
constexpr const char* kMazeMoves = "yl_vmk_mg_view_movelayer";
constexpr const char* kMazeEvents = "yl_vmk_mg_view_event";
constexpr const char* kMazeNext = "yl_vmk_mg_view_next";
constexpr ButtonFile kNextFloorButton { "publish/Common/UI/btn_big_green.ccbi", "vjloginbtn", "label" };

// From floor 3 on, floors look the same in pairs: 3 and 4, 5 and 6, and so on. Returns the lower floor of the pair.
int floorOfLook(int floor)
{
    // Floors 1 to 3 keep their own number. From there an even floor takes the odd one below it: 4
    // gives 3, 5 stays 5 and 6 gives 5.
    return floor >= 4 && floor % 2 == 0 ? floor - 1 : floor;
}

// Falls back to the file numbered otherwise if the wanted one doesn't exist. The fallback itself
// isn't checked, so it must be among the resources.
std::string numberedFile(const char* pattern, int number, int otherwise)
{
    auto path = format(pattern, number);
    return Files::exists(path) ? path : format(pattern, otherwise);
}

// Fills three pairs of sprites. The first pair shows the place that the player enters, the other two show the place
// that the player leaves.
void showHall(ZQCCBNode& hall, const VmkMigongView::Pictures& ahead, const VmkMigongView::Pictures& behind)
{
    for (int pair = 1; pair <= 3; ++pair) {
        auto& pictures = pair == 1 ? ahead : behind;
        hall.setSprite(format("yl_vmk_mg_ani_bk%02d", pair), pictures.hall);
        hall.setSprite(format("yl_vmk_mg_ani_bk_up%02d", pair), pictures.road);
    }
}

}

bool VmkMigongView::init()
{
    if (!loadScene("publish/ui/youli/yl_vmk_mg_view.ccbi"))
        return false;
    m_music = "vermoskawaibu";
    bind("backbtn", &Screen::close);
    // The three direction buttons share one handler, which doesn't learn which of them was
    // pressed.
    const Handler step { "button", &VmkMigongView::onMoveButton };
    place("yl_vmk_mg_view_left", "publish/ui/youli/vmk_btn_left.ccbi", { step });
    place("yl_vmk_mg_view_right", "publish/ui/youli/vmk_btn_right.ccbi", { step }).setScaleX(-1);
    place("yl_vmk_mg_view_forward", "publish/ui/youli/vmk_btn_up.ccbi", { step });
    placeButton(kMazeNext, kNextFloorButton, kTextNextFloor, &VmkMigongView::onNextButton);
    showMoveView(kRoadAhead);
    chest(1).setLableTTF("msg", kTextTenWins);
    chest(2).setLableTTF("msg", kTextLastFight);
    updateBgEffect();
    return true;
}

void VmkMigongView::onExit()
{
    Screen::onExit();
    VermoskaManager::Instance()->showCoverView();
}

ZQCCBNode& VmkMigongView::chest(int index)
{
    return place(format("node%d", index), "publish/ui/youli/vmk_icon02.ccbi",
        { { "btndetail", [index] { VermoskaManager::Instance()->showAwardDetail(index); } } });
}

void VmkMigongView::setLevelMission(int floor, int fightsWon)
{
    constexpr int kLastNamedFloor = 10;
    // The texts for zero to ten must have consecutive ids starting at kTextZero, as the floor is
    // added to that id. Floor 11 is shown in digits.
    const bool named = floor >= 0 && floor <= kLastNamedFloor;
    const auto name = named ? StringManager::GetString(kTextZero + floor) : std::to_string(floor);
    scene()->setLableBMFont("level", StringManager::Format(kTextFloor, name));
    for (int index = 0; index < TowerRing::kChests; ++index) {
        const auto state = chestState(index, fightsWon, VermoskaManager::Instance()->getRing().getPveCnt());
        auto& file = chest(index);
        file.setChildVisible("grpclose", state == TowerChest::closed);
        file.setChildVisible("grpopen", state == TowerChest::ready);
        file.setChildVisible("grpparticle", state == TowerChest::ready);
        file.setChildVisible("grpno", state == TowerChest::taken);
        // The light is on for a chest that is ready and stays on once it has been taken.
        scene()->setChildVisible(format("light%d", index), state != TowerChest::closed);
    }
}

VmkMigongView::Pictures VmkMigongView::picturesOf(int floor, int road)
{
    constexpr const char* kPattern = "publish/Scene/yl_vmk_mg_%d.png";
    constexpr int kUsualLook = 10;
    // The tens come from the floor's look and the road is added to them: floor 6 looks like floor
    // 5, so its hall is picture 50 and its road picture is 50 plus the road. A road outside the
    // known range counts as kRoadAhead. Each picture falls back on its own, to 10 or to 10 plus
    // the road.
    const int look = floorOfLook(floor) * 10, way = road >= kRoadAhead && road <= kRoadExit ? road : kRoadAhead;
    return { numberedFile(kPattern, look, kUsualLook), numberedFile(kPattern, look + way, kUsualLook + way) };
}

void VmkMigongView::setRoadId(int floor, TowerRoad road)
{
    m_shown = picturesOf(floor, road);
    // Nothing moves here, so the place ahead and the place behind are the same and the three pairs
    // match.
    showHall(place(kMazeBackground, kMazeHall), m_shown, m_shown);
}

void VmkMigongView::updateBgEffect()
{
    // Effects are numbered one below the look: floors 3 and 4 both use number 2. If there's no
    // such file, number 0 is used.
    const int effect = floorOfLook(VermoskaManager::Instance()->getRecordLv()) - 1;
    place("poseffect", numberedFile("publish/ui/youli/yl_vmk_effer%d.ccbi", effect, 0)).setPosition(320, 350);
}

void VmkMigongView::showFloorStartAnimation(bool nextFloor)
{
    auto* tower = VermoskaManager::Instance();
    tip(StringManager::Format(kTextFloorBegins, tower->getRecordLv(), tower->getRecordLv()));
    showMoveView(tower->getCurrentRoad());
    // Must follow showMoveView, which makes the layer visible. The buttons are thus chosen already
    // but stay hidden until floorStartAniCompleted shows them 1.5 seconds later.
    hideMoveLayer();
    updateBgEffect();
    if (nextFloor)
        playMoveAnimation(tower->getCurrentRoad());
    scheduleOnce(&VmkMigongView::floorStartAniCompleted, 1.5f);
}

void VmkMigongView::floorStartAniCompleted(float)
{
    scene()->setChildVisible(kMazeMoves, true);
}

void VmkMigongView::showMoveView(TowerRoad road)
{
    auto offer = [&](const char* way, std::initializer_list<TowerRoad> roads) {
        scene()->setChildVisible(way, std::ranges::count(roads, road) > 0);
    };
    // Removes the encounter, so that it doesn't stay in the hall together with the buttons.
    node(kMazeEvents).removeAllChildren();
    scene()->setChildVisible(kMazeMoves, true);
    offer("yl_vmk_mg_view_left", { kRoadLeftOrAhead, kRoadLeftOrRight, kRoadAnyWay });
    offer("yl_vmk_mg_view_right", { kRoadRightOrAhead, kRoadLeftOrRight, kRoadAnyWay });
    offer("yl_vmk_mg_view_forward", { kRoadAhead, kRoadLeftOrAhead, kRoadRightOrAhead, kRoadAnyWay });
    offer(kMazeNext, { kRoadExit });
}

void VmkMigongView::hideMoveLayer()
{
    scene()->setChildVisible(kMazeMoves, false);
}

void VmkMigongView::onMoveButton()
{
    if (node(kMazeMoves).isVisible()) // another finger may have pressed a button already, which hides all of them
        VermoskaManager::Instance()->move(true);
}

void VmkMigongView::onNextButton()
{
    // Hidden before the manager is asked, so that the button isn't offered again for the same
    // floor. showMoveView brings it back at the next kRoadExit.
    scene()->setChildVisible(kMazeNext, false);
    VermoskaManager::Instance()->nextFloor();
}

void VmkMigongView::playMoveAnimation(TowerRoad road)
{
    // Copied before setRoadId overwrites m_shown with the new place.
    const auto behind = m_shown;
    setRoadId(VermoskaManager::Instance()->getRecordLv(), road);
    hideMoveLayer();
    AudioManager::Instance()->PlayEffect("vermoskamove");
    auto* step = ZQCCBNode::create(kMazeHall);
    // Without the animation the move still has to end, so the manager is notified at once.
    if (!step)
        return VermoskaManager::Instance()->moveComplete();
    // The background below already shows the new place. When the step is removed at its end, that
    // place stays in view.
    showHall(*step, m_shown, behind);
    step->setAnimationCompletedCallback(Callback(this, &VmkMigongView::animationCompleted));
    node(kMazeBackground).addChild(step, 1);
    step->runAnimationByName("Default Timeline");
}

void VmkMigongView::animationCompleted(ZQCCBNode* step, const std::string&)
{
    step->removeFromParent();
    VermoskaManager::Instance()->moveComplete();
}

void VmkMigongView::showEvent(const VermoskaEvent& event, TowerPhase phase)
{
    // The view is created before anything changes, so if that fails, the buttons remain and the
    // player isn't left in an empty hall.
    auto* view = make<VmkEventView>(event);
    if (!view)
        return;
    hideMoveLayer();
    fillPlaceholder(*scene(), kMazeEvents, view)->play(phase);
}

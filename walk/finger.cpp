#include "walk/finger.h"

#include "engine/app/director.h"
#include "engine/base/format.h"
#include "engine/input/input.h"
#include "engine/ui/control.h"
#include "engine/ui/menu.h"
#include "engine/ui/table_view.h"
#include "engine/ui/tap.h"
#include "Framework/UntouchLayer.h"
#include "Framework/ZQView.h"
#include "walk/selector.h"
#include "walk/visible_nodes.h"
#include "walk/walk.h"

#include <algorithm>

using namespace engine;

namespace walk {

namespace {

constexpr int kDragFrames = 10, kRestFrames = 6;

template <class T>
T* around(Node& node) // returns the nearest T that contains the node, or the node itself
{
    for (auto* above = &node; above; above = above->getParent())
        if (auto* found = as<T>(above))
            return found;
    return nullptr;
}

// Returns the view that contains the node. For nodes outside of views, returns the node's ancestor just below the
// scene, such as a dialog.
Node& screenOf(Node& node)
{
    if (auto* view = around<ZQView>(node))
        return *view;
    auto* top = &node;
    while (top->getParent() && top->getParent()->getParent())
        top = top->getParent();
    return *top;
}

bool isOver(const Control& control, Point place)
{
    return isOn(&control, control.getContentSize(), place);
}

bool isSwitchedOn(const Control& control)
{
    return control.isEnabled() && control.isTouchEnabled();
}

struct Aim {
    Node* node;
    Point place;
};

// Returns where to touch to reach the node. If the node is a caption or picture on a button, or a container with a
// button inside, returns the button.
Aim aimAt(Node& node)
{
    auto middle = middleOf(node);
    if (as<ScrollView>(&node) || as<TableCell>(&node) || around<MenuItem>(node))
        return { &node, middle };
    if (auto* control = around<Control>(node))
        return { control, middleOf(*control) };

    auto controlsIn = [](Node& holder) {
        std::vector<Control*> controls;
        for (auto* below : visibleBelow(holder))
            if (auto* control = as<Control>(below))
                controls.push_back(control);
        std::ranges::stable_partition(controls, [](auto* control) { return isSwitchedOn(*control); });
        return controls;
    };
    if (auto own = controlsIn(node); own.size() == 1)
        return { own[0], middleOf(*own[0]) };
    // Looks for a control at the node's middle: inside the node, then inside its parent, and so on up to the list row
    // or the screen that contains the node. Controls further up belong to other things.
    for (auto* holder = &node; holder; holder = holder->getParent()) {
        for (auto* control : controlsIn(*holder))
            if (isOver(*control, middle))
                return { control, middle };
        if (as<TableCell>(holder) || holder == &screenOf(node))
            break;
    }
    return { &node, middle };
}

bool swallows(Node& node, Point place)
{
    auto* control = as<Control>(&node);
    return as<UntouchLayer>(&node)
        || (control && control->isSwallow() && control->isEnabled() && control->hasAllowTouchParents()
            && isOver(*control, place));
}

}

std::string ownObstacleTo(Node& node, Point place)
{
    auto* control = as<Control>(&node);
    if (control && !isSwitchedOn(*control))
        return "disabled";
    if (!node.hasAllowTouchParents())
        return "behind a popup, or locked";
    if (!Rect({}, Director::get().getWinSize()).contains(place) || (control && !isOver(*control, place)))
        return "out of sight";
    for (auto* above = node.getParent(); above; above = above->getParent())
        if (auto* view = as<ScrollView>(above); view && !view->isInView(place))
            return "scrolled out of sight";
    return "";
}

std::string obstacleTo(Node& node, Point place)
{
    if (auto own = ownObstacleTo(node, place); !own.empty())
        return own;
    for (auto* asked : TouchDispatcher::get().askedAt(place)) {
        if (as<Control>(&node) ? asked == &node : &screenOf(*asked) == &screenOf(node))
            break;
        if (swallows(*asked, place))
            return "covered by " + describe(*asked);
    }
    return "";
}

void Finger::press(const Selector& thing)
{
    if (thing.place())
        press(*thing.place());
    else
        m_walk.until([&] { return tryToPress(thing); });
}

// If several nodes match the selector, presses the frontmost of those that a touch can reach.
std::string Finger::tryToPress(const Selector& thing)
{
    auto found = thing.find();
    if (found.nodes.empty())
        return found.whyNone;
    auto reachable = std::ranges::find_if(found.nodes, [](Node* node) {
        auto aim = aimAt(*node);
        return obstacleTo(*aim.node, aim.place).empty();
    });
    Ref<Node> node = reachable == found.nodes.end() ? found.nodes.front() : *reachable;
    if (reachable == found.nodes.end() && node->hasAllowTouchParents())
        scrollTo(*node);
    auto aim = aimAt(*node);
    auto obstacle = obstacleTo(*aim.node, aim.place);
    if (obstacle.empty() && isDebounced(*aim.node, aim.place))
        obstacle = "not touchable yet, so soon after the last tap";
    if (obstacle.empty())
        obstacle = tryToPress(*aim.node, aim.place);
    return obstacle.empty() ? "" : format("%s is %s", thing.name(), obstacle);
}

// Touches the node, because only a real touch shows whether the layers in front of the node let touches through. If the
// touch doesn't reach the node, the touch is cancelled, so that nothing else is clicked.
std::string Finger::tryToPress(Node& node, Point place)
{
    Ref<Node> keep(&node), screen(&screenOf(node));
    auto* control = as<Control>(&node);
    // Becomes true when the control receives the touch. Asking the control afterwards would be too late, because its
    // handlers may hide or disable it, or close its view.
    auto noticed = std::make_shared<bool>(false);
    Callback<void(Object*, int)> listener = [noticed](Object*, int) { *noticed = true; };
    if (control)
        control->addTarget(listener, kTouchDown);
    auto grip = node.toNodeSpace(place);
    press(place);
    if (control)
        control->removeTarget(listener, kTouchDown);

    auto claimants = TouchDispatcher::get().claimantsOf(0);
    auto isMeant = [&](Node* claimant) { return control ? claimant == control : &screenOf(*claimant) == screen; };
    if (*noticed || !node.isRunning() || std::ranges::any_of(claimants, isMeant)) {
        m_pressed = &node;
        m_grip = grip;
        return "";
    }
    auto obstacle = claimants.empty() ? "not touchable" : "covered by " + describe(*claimants.back());
    m_down = false;
    Input::cancel();
    m_walk.wait(0.2);
    return obstacle;
}

void Finger::press(Point place)
{
    if (m_down)
        release();
    m_place = place;
    m_pressed = nullptr;
    m_down = true;
    Input::press(place);
    m_walk.frame();
}

void Finger::moveTo(Point place, int frames)
{
    m_pressed = nullptr;
    for (int left = frames; left > 0; --left) {
        m_place = m_place + (place - m_place) * (1.f / float(left));
        Input::move(m_place);
        m_walk.frame();
    }
}

void Finger::dragTo(Point place)
{
    moveTo(place, kDragFrames);
    moveTo(place, kRestFrames);
}

void Finger::release()
{
    if (auto* control = as<Control>(m_pressed.get()); control && control->isRunning() && !isOver(*control, m_place))
        m_place = control->toWorldSpace(m_grip);
    m_down = false;
    Input::release(m_place);
    m_walk.frame();
}

}

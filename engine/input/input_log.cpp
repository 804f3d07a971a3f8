#include "engine/input/input_log.h"

#include "engine/app/director.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/ui/control.h"
#include "engine/ui/table_view.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace engine {

namespace {

constexpr float kFarthestOfTap = 16; // points; lists begin to scroll at the same distance
constexpr double kLongestTap = 0.4; // seconds

// How a script that plays the game refers to a node: by the node's own name, preceded by as many names of its ancestors
// as are needed to tell the node from all others.
struct Words {
    std::vector<std::string> names; // outermost first

    bool leadTo(const Node* node, const Node& below) const
    {
        auto next = names.rbegin();
        if (node->getName() != *next)
            return false;
        for (++next; node != &below && next != names.rend(); node = node->getParent())
            next += node->getParent()->getName() == *next;
        return next == names.rend();
    }
    int countIn(const Node& holder, const Node& below) const
    {
        int count = 0;
        for (Node* node : holder.getChildren())
            if (node->isVisible() && node->isAllowTouch())
                count += leadTo(node, below) + countIn(*node, below);
        return count;
    }
};

bool canBeWritten(const std::string& name)
{
    return !name.empty() && std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c) || c == '_'; })
        && !std::isdigit(static_cast<unsigned char>(name[0]));
}

std::string nameOf(const Node& node);

// Returns an empty string if the node has no unique name.
std::string nameBelow(const Node& node, const Node& top)
{
    Words words;
    for (auto* holder = &node; holder != &top; holder = holder->getParent())
        if (canBeWritten(holder->getName())) {
            words.names.insert(words.names.begin(), holder->getName());
            if (words.countIn(top, top) == 1) {
                std::string name;
                for (auto& word : words.names)
                    name += (name.empty() ? "" : ".") + word;
                return name;
            }
        } else if (holder == &node)
            return "";
    return "";
}

std::string nameOfRow(const TableCell& row)
{
    const Node* table = row.getParent();
    while (table && !as<const TableView>(table))
        table = table->getParent();
    if (table && table->getName().empty())
        table = table->getParent(); // a list created by code has no name, so its parent's is used
    auto list = table ? nameOf(*table) : "";
    return list.empty() ? "" : format("%s[%d]", list, row.getIndex());
}

std::string nameOf(const Node& node)
{
    if (auto* row = as<const TableCell>(&node))
        return nameOfRow(*row);
    for (auto* above = node.getParent(); above; above = above->getParent()) {
        if (auto* row = as<const TableCell>(above)) {
            auto place = nameOfRow(*row), name = nameBelow(node, *row);
            return place.empty() || name.empty() ? "" : place + '.' + name;
        }
        if (!above->getParent())
            return nameBelow(node, *above);
    }
    return "";
}

// Returns the seconds to write in a `wait` or `hold` step. That's a frame less than the time that has passed, because
// the next step takes a frame itself.
double inSteps(double seconds)
{
    return std::floor((seconds - Director::get().getAnimationInterval()) * 100) / 100;
}

bool isHit(const Control& control, Point place)
{
    return isOn(&control, control.getContentSize(), place);
}

}

std::string InputLog::thingAt(Node& receiver, Point place)
{
    Node* thing = as<Control>(&receiver);
    if (thing && !isHit(*as<Control>(&receiver), place))
        return "";
    if (auto* table = as<TableView>(&receiver))
        thing = table->cellAtIndex(table->indexFromOffset(table->getContainer()->toNodeSpace(place)));
    if (!thing)
        return "";
    const auto size = thing->getContentSize();
    const auto middle = thing->toWorldSpace({ size.width / 2, size.height / 2 });
    for (auto* asked : TouchDispatcher::get().askedAt(middle))
        if (auto* control = as<Control>(asked); control && isHit(*control, middle)) {
            if (control != thing)
                return "";
            break;
        }
    return nameOf(*thing);
}

void InputLog::tell(const std::string& step)
{
    tell(step, Clock::steady(), Clock::steady());
}

void InputLog::tell(const std::string& step, double began, double ended)
{
    static double lastEnded = began;
    const double pause = inSteps(began - lastEnded);
    lastEnded = ended;
    log("%s%s", pause > 0 ? format("wait %g; ", pause) : "", step);
}

void InputLog::tell(const Touch& touch, const TouchPath& way)
{
    auto written = [](Point place) { return format("%d,%d", int(place.x), int(place.y)); };
    const auto from = written(touch.getStartLocation()), thing = way.thing.empty() ? from : way.thing;
    const double lifted = Clock::steady(), held = lifted - way.landed;
    auto step = "tap " + thing;
    if (way.isTaken || (!way.presses && way.farthest >= kFarthestOfTap))
        step = "drag " + from + " to " + written(touch.getLocation());
    else if (held >= kLongestTap)
        step = format("hold %s %g", thing, inSteps(held));
    tell(step, way.landed, lifted);
}

}

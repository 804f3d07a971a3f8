/*
 * Records what the running scene shows as sets of facts, keyed by a path of node names, and
 * reports where two records disagree. Repeated looks add to the same sets; what has moved between
 * looks is also collected as drifting and left out of comparisons. pathsUnlike does the comparing
 * for both differencesFrom and keepSteady. What keepSteady and overlookUnchanged exclude only
 * affects comparisons made after them.
 */
#include "walk/screen_snapshot.h"

#include "engine/app/director.h"
#include "engine/base/format.h"
#include "engine/draw/nine_slice.h"
#include "engine/draw/progress_timer.h"
#include "engine/draw/sprite.h"
#include "engine/ui/control.h"
#include "engine/ui/table_view.h"
#include "Extensions/ZQTalkLabelTTF.h"
#include "Framework/ZQView.h"
#include "walk/names.h"
#include "walk/text_pattern.h"
#include "walk/visible_nodes.h"

#include <algorithm>
#include <regex>

using namespace engine;

namespace walk {

namespace {

std::string nameOf(Node& node)
{
    if (auto* view = as<ZQView>(&node); view && view->viewID())
        return nameOfView(view->viewID());
    if (auto* row = as<TableCell>(&node))
        return format("[%d]", row->getIndex());
    return node.getName();
}

std::string pictureOf(const Texture* texture, const Rect& part)
{
    return texture && !texture->path().empty()
        ? format("%s (%g,%g)", texture->path().substr(texture->path().rfind('/') + 1), part.origin.x, part.origin.y)
        : "";
}

// Removes the times of running clocks, which read differently in each snapshot. The time of a stopped clock stays.
std::string withoutTime(const std::string& text)
{
    // "12:05 left" becomes "(a clock) left", while "00:00" and "0 s" stay as they are, so a
    // running clock still differs from one that has run out.
    static const std::regex clock(R"(\d+(:\d\d)+|\d+ s\b)"), zero("[0:]+( s)?");
    std::string result;
    auto rest = text.cbegin();
    for (std::smatch found; std::regex_search(rest, text.cend(), found, clock); rest = found[0].second)
        result += found.prefix().str() + (std::regex_match(found.str(), zero) ? found.str() : "(a clock)");
    return result.append(rest, text.cend());
}

std::vector<std::string> factsOfPart(Node& node)
{
    std::vector<std::string> facts;
    if (auto text = textOf(node); text && !text->empty())
        facts.push_back('"' + withoutTime(inOneLine(*text)) + '"');
    if (auto* sprite = as<Sprite>(&node))
        facts.push_back(pictureOf(sprite->getTexture(), sprite->getTextureRect()));
    if (auto* picture = as<NineSlice>(&node); picture && picture->getFrame())
        facts.push_back(pictureOf(picture->getFrame()->getTexture(), picture->getFrame()->getRect()));
    if (auto* control = as<Control>(&node); control && !control->isEnabled())
        facts.push_back("off");
    if (as<ProgressTimer>(&node))
        facts.push_back(readingOf(node));
    if (auto* list = as<TableView>(&node))
        facts.push_back(format("%d rows", rowsOf(*list)));
    std::erase(facts, "");
    return facts;
}

std::string listed(const std::set<std::string>& facts)
{
    std::string all;
    for (auto& fact : facts)
        all += (all.empty() ? "" : ", ") + fact;
    return all.empty() ? "nothing" : all;
}

}

void ScreenSnapshot::look()
{
    if (auto* scene = Director::get().getRunningScene())
        add(*scene, "");
}

ScreenSnapshot ScreenSnapshot::glimpse()
{
    ScreenSnapshot snapshot;
    snapshot.look();
    return snapshot;
}

ScreenSnapshot ScreenSnapshot::atRest(const std::function<void(const std::string& steps)>& play)
{
    play("until idle; wait 4");
    ScreenSnapshot snapshot;
    // Facts only add up, so a part that alternates between two pictures during these twenty looks
    // ends up with both in its set, whichever it showed first.
    for (int glance = 0; glance < 20; ++glance, play("wait 0.1"))
        snapshot.look();
    return snapshot;
}

void ScreenSnapshot::add(Node& node, std::string path)
{
    if (!node.isVisible() || as<ZQTalkLabelTTF>(&node))
        return;
    // A node without a name adds nothing to the path, so its facts join those of its parent.
    // Siblings with the same name share one set too.
    if (auto name = nameOf(node); !name.empty())
        path += (path.empty() ? "" : " ") + name;
    const auto facts = factsOfPart(node);
    // try_emplace keeps the place from the first look, so this holds only if the node has been
    // seen before under this path and lay elsewhere.
    if (auto place = node.getPosition(); m_places.try_emplace({ &node, path }, place).first->second != place)
        m_drifting[path].insert(facts.begin(), facts.end());
    // Comes after the test for movement, so that a node that has faded out still has its place
    // noted and its facts counted as drifting.
    if (node.getDisplayedOpacity() == 0)
        return;
    // Creates the entry even if there are no facts. hasRowOf depends on this to find rows that
    // show nothing themselves.
    m_parts[path].insert(facts.begin(), facts.end());
    if (!textOf(node))
        for (auto& child : node.getChildren())
            add(*child, path);
}

// Whether the snapshot contains the list row to which the part belongs. Always true outside of lists.
bool ScreenSnapshot::hasRowOf(const std::string& path) const
{
    // For "Bag [3] icon" this looks up "Bag [3]"; in nested lists the innermost row decides.
    auto end = path.rfind(']');
    return end == path.npos || m_parts.contains(path.substr(0, end + 1));
}

std::set<std::string> ScreenSnapshot::pathsUnlike(const ScreenSnapshot& other) const
{
    std::set<std::string> paths;
    // Walks the parts of both, because a part may exist in only one of them. A missing part counts
    // as an empty set.
    for (auto* snapshot : { this, &other })
        for (auto& [path, facts] : snapshot->m_parts)
            if (hasRowOf(path) && other.hasRowOf(path) && seenAt(path, other) != other.seenAt(path, *this)
                && !overlooks(path) && !other.overlooks(path))
                paths.insert(path);
    return paths;
}

std::set<std::string> ScreenSnapshot::seenAt(const std::string& path, const ScreenSnapshot& other) const
{
    auto in = [&](auto& parts) {
        auto found = parts.find(path);
        return found == parts.end() ? std::set<std::string>() : found->second;
    };
    auto facts = in(m_parts);
    // What drifts in either snapshot is removed, so both sides of a comparison lose the same facts
    // even if a petal moved in only one.
    for (auto* snapshot : { this, &other })
        for (auto& fact : in(snapshot->m_drifting))
            facts.erase(fact);
    return facts;
}

// If one part of a thing changes by chance, all parts of this thing are ignored from now on. A randomly drawn card, for
// example, has another name and another picture. Whole screens and panels don't count as one thing.
void ScreenSnapshot::keepSteady(const ScreenSnapshot& again)
{
    // If "view 5 panel card name" changes, the thing is "view 5 panel card", and everything below
    // it is ignored. If "view 5 panel title" changes, "view 5 panel" matches as large, and only
    // the title is ignored. The blank added below keeps "card" from covering "card2" as well.
    static const std::regex large(R"((.* )?view( \d+( \S+)?)?|\S*)");
    for (auto& path : pathsUnlike(again)) {
        m_overlooked.insert(path);
        if (auto thing = path.substr(0, path.rfind(' ')); !std::regex_match(thing, large))
            m_changing.insert(thing + ' ');
    }
}

void ScreenSnapshot::overlookUnchanged(const ScreenSnapshot& before)
{
    // A part that is missing from `before` is still compared, because it has appeared since.
    for (auto& [path, facts] : m_parts)
        if (before.m_parts.contains(path) && seenAt(path, before) == before.seenAt(path, *this))
            m_overlooked.insert(path);
}

bool ScreenSnapshot::overlooks(const std::string& path) const
{
    return m_overlooked.contains(path)
        || std::ranges::any_of(m_changing, [&](auto& thing) { return path.starts_with(thing); });
}

std::vector<std::string> ScreenSnapshot::differencesFrom(
    const ScreenSnapshot& other, const std::string& nameOfOther) const
{
    std::vector<std::string> differences;
    // ReconnectCheck cuts these lines at " shows " to get the path back, and filters them by names
    // in the path, so the wording must stay in step with it.
    for (auto& path : pathsUnlike(other))
        differences.push_back(format(
            "%s shows %s, %s %s", path, listed(seenAt(path, other)), nameOfOther, listed(other.seenAt(path, *this))));
    return differences;
}

}

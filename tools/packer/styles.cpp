/*
 * Turns the scenes that people write into plain ones in two stages. The constructor gathers the
 * named styles of all source files into one record, and expand then walks a scene from its root
 * down. Each node first gets the properties of its styles, then its blanks are filled, then its
 * shares and colours become numbers. Its children come last, because their shares are measured
 * against sizes of the parent that must be numbers by then. New values take over the place of
 * those that they replace, so that later errors can still point to the source.
 */
#include "tools/packer/styles.h"

#include <algorithm>
#include <cmath>
#include <regex>
#include <sstream>

namespace pack {

namespace {

// Limits the depth of a node in the scene plus the length of its chain of styles, as both are
// counted in one number. This ends the recursion for a style that refers to itself.
constexpr int kDeepestStyle = 64;
constexpr const char* kSizeProperties[] = { "preferedSize", "contentSize", "dimensions", "viewSize" };

bool isBlank(const std::string& name)
{
    return name.starts_with('$');
}

// Adds the properties and children of `more` to `node`. If both have a property, the value from `more` is used. The
// added children are drawn in front of the others.
void overlay(Json& node, const Json& more)
{
    for (size_t i = 0; i < more.items.size(); ++i) {
        auto& name = more.names[i];
        auto& value = more.items[i];
        // Children are appended only if the node already has some; otherwise the list is set like
        // any other property. "like" isn't copied, because its styles have been merged by then.
        if (auto* children = name == "children" ? node.find(name) : nullptr)
            children->items.insert(children->items.end(), value.items.begin(), value.items.end());
        else if (name != "like")
            node.set(name, value);
    }
}

// Replaces only texts that equal the blank as a whole: with "$title" filled by "Shop", "$title"
// becomes "Shop", but "$title 2" stays. It goes through all nested values, including children.
void fillBlank(Json& value, const std::string& blank, const Json& filling)
{
    if (value.kind == Json::Text && value.text == blank)
        value = filling;
    else
        for (auto& item : value.items)
            fillBlank(item, blank, filling);
}

void fillBlanks(Json& node)
{
    // The loop needs a copy of the names because it takes entries out of the node. A filling may
    // be another blank, in either order: with "$a" set to "$b" and "$b" set to "Shop", "$a" ends
    // up as "Shop".
    for (auto& name : std::vector(node.names))
        if (isBlank(name)) {
            auto filling = node.take(name);
            fillBlank(node, name, filling);
        }
}

// Returns the first property in the order of kSizeProperties that has two items, or null if
// there's none or no node.
const Json* sizeOf(const Json* node)
{
    for (auto* property : kSizeProperties)
        if (auto* size = node ? node->find(property) : nullptr; size && size->items.size() == 2)
            return size;
    return nullptr;
}

// Turns shares into numbers in place and leaves plain numbers alone. If the parent is 300 wide,
// "100%-20" becomes 300 * 100 / 100 - 20 = 280. A null pair is fine, since most properties are
// optional.
void resolveShares(Json* pair, const Json* whole)
{
    static const std::regex kShare(R"((\d+(?:\.\d+)?)%([-+]\d+(?:\.\d+)?)?)");
    for (size_t axis = 0; pair && axis < std::min<size_t>(pair->items.size(), 2); ++axis) {
        auto& value = pair->items[axis];
        if (value.kind != Json::Text)
            continue;
        std::smatch parts;
        if (!std::regex_match(value.text, parts, kShare))
            value.fail("'" + value.text + "' should be a number, or a share like \"50%\" or \"100%-20\"");
        if (!whole)
            value.fail("'" + value.text + "' can't be used here: the parent has no size");
        value.number =
            whole->items[axis].number * std::stod(parts[1]) / 100 + (parts[2].matched ? std::stod(parts[2]) : 0);
        value.kind = Json::Number;
    }
}

}

Styles::Styles(Plan& plan)
    : m_palette(plan)
{
    // The set sorts the paths, because a directory is listed in no fixed order. The order in which
    // styles are defined is thus the same on each run.
    std::set<std::filesystem::path> files;
    if (auto path = plan.sources.folder / "styles.json"; exists(path))
        files.insert(path);
    for (auto& folder : plan.sources.subfolders("styles"))
        files.insert(std::filesystem::directory_iterator(folder), {});
    for (auto& path : files) {
        auto more = parseJson(nameOf(plan.sources, path), readFile(path));
        for (size_t i = 0; i < more.names.size(); ++i)
            plan.attempt([&] {
                // This must come before set, which would replace the earlier style without a
                // message.
                if (auto* other = m_styles.find(more.names[i]))
                    more.items[i].fail("style '" + more.names[i] + "' is defined twice, also in " + other->place.file
                        + ":" + std::to_string(other->place.line));
                m_styles.set(more.names[i], more.items[i]);
            });
    }
}

Json Styles::expand(Json scene) const
{
    scene = styled(scene, 0);
    if (auto* root = scene.find("root"))
        expandNode(*root, nullptr, 0);
    // Keys of a colour track are pairs whose second item is the colour. They have no property name
    // of their own, so "color" is passed for them.
    if (auto* timelines = scene.find("timelines"))
        for (auto& timeline : timelines->items)
            if (auto* tracks = timeline.find("tracks"))
                for (auto& track : tracks->items)
                    if (auto* keys = track.find("color"))
                        for (auto& key : keys->items)
                            if (key.items.size() == 2)
                                resolveColor("color", key.items[1]);
    return scene;
}

void Styles::expandNode(Json& node, const Json* parent, int depth) const
{
    // This comes first, because styles may add blanks, sizes and children that the next steps work
    // on.
    node = styled(node, depth);
    // Blanks also reach into the children before those are expanded, so a child can pass on a
    // blank of its parent to its own style.
    fillBlanks(node);
    resolveShares(node.find("position"), sizeOf(parent));
    for (auto* property : kSizeProperties)
        resolveShares(node.find(property), sizeOf(parent));
    for (size_t i = 0; i < node.names.size(); ++i)
        resolveColor(node.names[i], node.items[i]);
    if (auto* children = node.find("children"))
        for (auto& child : children->items)
            expandNode(child, &node, depth + 1);
}

// Returns the node with the properties from its styles. Later styles override earlier ones, and the node's own
// properties override all styles.
Json Styles::styled(const Json& node, int depth, bool isStyle) const
{
    auto* like = node.find("like");
    if (!like)
        return node;
    if (depth > kDeepestStyle)
        like->fail("'" + like->text + "' is based on itself");
    Json whole { .kind = Json::Record, .place = node.place };
    std::istringstream names(like->text);
    for (std::string name; names >> name;) {
        auto* style = m_styles.find(name);
        if (!style)
            like->fail("no style is named '" + name + "'");
        overlay(whole, styled(*style, depth + 1, true));
    }
    // A node can only fill in placeholders, such as "$title", that one of its styles defines.
    for (size_t i = 0; i < node.names.size(); ++i)
        if (isBlank(node.names[i]) && !isStyle && !whole.find(node.names[i]))
            node.items[i].fail("'" + like->text + "' has no blank '" + node.names[i] + "'");
    overlay(whole, node);
    return whole;
}

// Converts a colour to numbers: 0 to 255 for nodes, 0 to 1 for particles. Colours of particles may have an alpha:
// "gold", or ["gold", 0.5].
void Styles::resolveColor(const std::string& property, Json& value) const
{
    bool ofParticles = property == "startColor" || property == "endColor";
    bool hasAlpha = ofParticles && value.items.size() == 2;
    auto& name = hasAlpha ? value.items[0] : value;
    // Colours that are already numbers stay as they are. The property must be "color" or contain
    // "Color", as "startColor" does.
    if (name.kind != Json::Text || (property != "color" && property.find("Color") == property.npos))
        return;
    Tone tone;
    try {
        tone = m_palette.find(name.text);
    } catch (const std::exception& error) {
        name.fail(error.what());
    }
    Json parts { .kind = Json::List, .place = value.place };
    auto add = [&](double number) {
        parts.items.push_back({ .kind = Json::Number, .place = value.place, .number = number });
    };
    // A part of 0.5 stays 0.5 for particles and becomes 128 for nodes, rounded from 127.5.
    for (double part : { tone.r, tone.g, tone.b })
        add(ofParticles ? part : std::round(part * 255));
    if (ofParticles)
        add(hasAlpha ? value.items[1].number : 1);
    value = parts;
}

}

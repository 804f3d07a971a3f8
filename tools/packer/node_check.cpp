/*
 * Compares a parsed scene with a list of classes and their properties, and reports the differences
 * to the plan without stopping at the first. The constructor reads the list once, then check()
 * tests the top level and walks down the tree from "root". One set of names goes through the whole
 * walk, so a name must be unique in the scene, not just among siblings. Without the list, classes
 * and properties aren't tested.
 */
#include "tools/packer/node_check.h"

#include "tools/packer/rows.h"

#include <sstream>

namespace pack {

namespace {

constexpr const char* kList = "scene_classes.txt";
const std::set<std::string> kOfAllNodes { "class", "name", "custom", "children" };

}

NodeCheck::NodeCheck(Plan& plan)
    : m_plan(plan)
{
    auto path = plan.sources.folder / kList;
    if (!exists(path))
        return;
    std::set<std::string>* properties = nullptr;
    eachLine(readFile(path), [&](int, const std::string& line) {
        std::istringstream words(line);
        // A word with a colon starts a class, and later words belong to it, even on other lines. A
        // word that names a class listed earlier copies the properties known so far, so a base
        // must come before the classes that build on it.
        for (std::string word; words >> word;)
            if (word.ends_with(':'))
                properties = &m_properties[word.substr(0, word.size() - 1)];
            else if (auto base = m_properties.find(word); properties && base != m_properties.end())
                properties->insert(base->second.begin(), base->second.end());
            else if (properties)
                properties->insert(word);
    });
}

void NodeCheck::wrong(const Json& where, const std::string& what) const
{
    // The Mistake is never thrown. It only joins the place and the text, so the check goes on.
    m_plan.mistake(Mistake(where.place, what).what());
}

void NodeCheck::check(const Json& scene) const
{
    for (size_t i = 0; i < scene.names.size(); ++i)
        if (auto& part = scene.names[i]; part != "root" && part != "timelines" && part != "autoPlay")
            wrong(scene.items[i], "'" + part + "' doesn't belong in a scene file");
    std::set<std::string> names;
    if (auto* root = scene.find("root"))
        checkNode(*root, scene.place.file, names);
    else
        wrong(scene, "a scene file needs its \"root\"");
}

void NodeCheck::checkNode(const Json& node, const std::string& file, std::set<std::string>& names) const
{
    if (auto* name = node.find("name"); name && !name->text.empty() && !names.insert(name->text).second)
        // The message needs the name of the scene file, because the place that wrong() adds may be in a file of styles.
        wrong(*name, "the name '" + name->text + "' is used twice in " + file);

    auto* given = node.find("class");
    auto className = given ? given->text : "Node";
    if (auto known = m_properties.find(className); known != m_properties.end()) {
        for (size_t i = 0; i < node.names.size(); ++i) {
            // The part from '|' on is ignored, so "text|x" is tested as "text".
            auto property = node.names[i].substr(0, node.names[i].find('|'));
            if (!kOfAllNodes.contains(property) && !known->second.contains(property))
                wrong(node.items[i], "a " + className + " has no property '" + property + "' (" + kList + ")");
        }
    } else if (!m_properties.empty()) {
        wrong(given ? *given : node, "no class is named '" + className + "' (" + kList + ")");
    }

    if (auto* children = node.find("children"))
        for (auto& child : children->items)
            checkNode(child, file, names);
}

}

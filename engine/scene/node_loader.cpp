/*
 * Turns named values from a scene file into setter calls on nodes, and finds the loader for a
 * class name. A value goes through a virtual handler such as `onFloat`, whose default calls `set`;
 * this looks up the name in the loader's table and runs the stored setter. Setting properties
 * doesn't change the table, so one loader serves any number of nodes.
 */
#include "engine/scene/node_loader.h"

#include "engine/base/log.h"
#include "engine/scene/loaders.h"

#include <cstdlib>
#include <cstring>

namespace engine {

NodeLoader::NodeLoader()
{
    property("position", Type::Point, [](Node& node, Point place) { node.setPosition(place); });
    property("anchorPoint", Type::Point, [](Node& node, Point anchor) { node.setAnchorPoint(anchor); });
    property("contentSize", Type::Size, [](Node& node, Size size) { node.setContentSize(size); });
    property("scale", Type::ScaledFloat, [](Node& node, Point scale) { node.setScale(scale.x, scale.y); });
    property("rotation", Type::Float, [](Node& node, float degrees) { node.setRotation(degrees); });
    property("skew", Type::ScaledFloat, [](Node& node, Point skew) { node.setSkew(skew.x, skew.y); });
    property("visible", Type::Check, [](Node& node, bool visible) { node.setVisible(visible); });
    // `onByte` passes an int, so a setter with a `uint8_t` parameter would never match.
    property("opacity", Type::Byte, [](Node& node, int opacity) { node.setOpacity(opacity); });
    property("color", Type::Color, [](Node& node, Color color) { node.setColor(color); });
    property("tag", Type::Integer, [](Node& node, int tag) { node.setTag(tag); });
    property("zOrder", Type::Integer, [](Node& node, int z) { node.setZOrder(z); });
    property("allowTouch", Type::Check, [](Node& node, bool allow) { node.setAllowTouch(allow); });
}

Node* NodeLoader::createNode()
{
    return Node::create();
}

const NodeLoader::Type* NodeLoader::typeOf(std::string_view name) const
{
    // Without a bar, `find` returns npos and `substr` keeps the whole name.
    auto known = m_properties.find(name.substr(0, name.find('|')));
    return known == m_properties.end() ? nullptr : &known->second.type;
}

void NodeLoader::set(Node* node, const char* name, const std::any& value)
{
    auto* bar = std::strchr(name, '|');
    auto known = m_properties.find(bar ? std::string_view(name, bar) : std::string_view(name));
    // An empty `set` belongs to a property that was only declared, and calling it would throw.
    // Unknown names, and nodes or values of the wrong type, are reported in the same way.
    if (known == m_properties.end() || !known->second.set
        || !known->second.set(node, value, bar ? std::atoi(bar + 1) : 1))
        flaw("This node doesn't accept the property %s", name);
}

std::string bundlePath(const std::string& path)
{
    bool hasFolder = path.find('/') != path.npos;
    // "images/a.png" becomes "publish/images/a.png". A path that already has the folder isn't
    // changed, so applying this twice does no harm.
    return hasFolder && !path.starts_with("publish/") ? "publish/" + path : path;
}

// Returns a copy of the map, so a caller can `add` loaders without changing the standard set. The
// loader objects themselves are shared by all copies.
NodeLoaders NodeLoaders::standard()
{
    // Loaders store nothing about the nodes, so all readers can share them.
    static const NodeLoaders all = [] {
        NodeLoaders loaders;
        loaders.add("Node", std::make_shared<NodeLoader>());
        loaders.add("Layer", std::make_shared<LayerLoader>());
        loaders.add("ColorLayer", std::make_shared<ColorLayerLoader>());
        loaders.add("Sprite", std::make_shared<SpriteLoader>());
        loaders.add("NineSlice", std::make_shared<NineSliceLoader>());
        loaders.add("Label", std::make_shared<LabelLoader>());
        loaders.add("BitmapLabel", std::make_shared<BitmapLabelLoader>());
        loaders.add("Button", std::make_shared<ButtonLoader>());
        loaders.add("ScrollView", std::make_shared<ScrollViewLoader>());
        loaders.add("Particles", std::make_shared<ParticlesLoader>());
        loaders.add("File", std::make_shared<FileLoader>());
        return loaders;
    }();
    return all;
}

void NodeLoaders::add(const std::string& className, std::shared_ptr<NodeLoader> loader)
{
    m_loaders[className] = std::move(loader);
}

// The caller doesn't own the result. It stays valid as long as some `NodeLoaders` still holds the
// loader.
NodeLoader* NodeLoaders::find(const std::string& className) const
{
    auto loader = m_loaders.find(className);
    return loader == m_loaders.end() ? nullptr : loader->second.get();
}

}

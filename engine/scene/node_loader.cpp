#include "engine/scene/node_loader.h"

#include "engine/base/log.h"
#include "engine/scene/loaders.h"

#include <cstdlib>
#include <cstring>

namespace engine {

NodeLoader::NodeLoader()
    : m_types {
        { "position", Type::Point },
        { "anchorPoint", Type::Point },
        { "contentSize", Type::Size },
        { "scale", Type::ScaledFloat },
        { "rotation", Type::Float },
        { "skew", Type::ScaledFloat },
        { "visible", Type::Check },
        { "opacity", Type::Byte },
        { "color", Type::Color },
        { "tag", Type::Integer },
        { "zOrder", Type::Integer },
        { "allowTouch", Type::Check },
    }
{
}

bool NodeLoader::is(const char* property, std::string_view name)
{
    return std::string_view(property).substr(0, std::strcspn(property, "|")) == name;
}

int NodeLoader::stateOf(const char* property)
{
    auto* bar = std::strchr(property, '|');
    return bar ? std::atoi(bar + 1) : 1;
}

const NodeLoader::Type* NodeLoader::typeOf(std::string_view property) const
{
    auto type = m_types.find(property.substr(0, property.find('|')));
    return type == m_types.end() ? nullptr : &type->second;
}

void NodeLoader::unknown(Node* node, const char* property)
{
    logOnce("Node %s has no property %s", node->getName(), property);
}

Node* NodeLoader::createNode()
{
    return Node::create();
}

void NodeLoader::onPoint(Node* node, const char* property, Point value)
{
    if (is(property, "position"))
        node->setPosition(value);
    else if (is(property, "anchorPoint"))
        node->setAnchorPoint(value);
    else
        unknown(node, property);
}

void NodeLoader::onSize(Node* node, const char* property, Size value)
{
    if (is(property, "contentSize"))
        node->setContentSize(value);
    else
        unknown(node, property);
}

void NodeLoader::onScaledFloat(Node* node, const char* property, float x, float y)
{
    if (is(property, "scale"))
        node->setScale(x, y);
    else if (is(property, "skew"))
        node->setSkew(x, y);
    else
        unknown(node, property);
}

void NodeLoader::onFloat(Node* node, const char* property, float value)
{
    if (is(property, "rotation"))
        node->setRotation(value);
    else
        unknown(node, property);
}

void NodeLoader::onInteger(Node* node, const char* property, int value)
{
    if (is(property, "tag"))
        node->setTag(value);
    else if (is(property, "zOrder"))
        node->setZOrder(value);
    else
        unknown(node, property);
}

void NodeLoader::onByte(Node* node, const char* property, int value)
{
    if (is(property, "opacity"))
        node->setOpacity(value);
    else
        unknown(node, property);
}

void NodeLoader::onColor(Node* node, const char* property, Color value)
{
    if (is(property, "color"))
        node->setColor(value);
    else
        unknown(node, property);
}

void NodeLoader::onBlendFunc(Node* node, const char* property, BlendFunc value)
{
    if (is(property, "blendFunc"))
        node->setBlendFunc(value);
    else
        unknown(node, property);
}

void NodeLoader::onCheck(Node* node, const char* property, bool value)
{
    if (is(property, "visible"))
        node->setVisible(value);
    else if (is(property, "allowTouch"))
        node->setAllowTouch(value);
    else
        unknown(node, property);
}

void NodeLoader::onFlip(Node* node, const char* property, bool, bool)
{
    unknown(node, property);
}

void NodeLoader::onText(Node* node, const char* property, const std::string&)
{
    unknown(node, property);
}

void NodeLoader::onFont(Node* node, const char* property, const std::string&)
{
    unknown(node, property);
}

void NodeLoader::onSpriteFrame(Node* node, const char* property, SpriteFrame*)
{
    unknown(node, property);
}

void NodeLoader::onInsets(Node* node, const char* property, const Insets&)
{
    unknown(node, property);
}

void NodeLoader::onNumbers(Node* node, const char* property, const std::array<float, 4>&)
{
    unknown(node, property);
}

void NodeLoader::onFile(Node* node, const char* property, Node*)
{
    unknown(node, property);
}

std::string bundlePath(const std::string& path)
{
    bool hasFolder = path.find('/') != path.npos;
    return hasFolder && !path.starts_with("publish/") ? "publish/" + path : path;
}

NodeLoaders NodeLoaders::standard()
{
    // Loaders keep nothing about the nodes, so every reader can use the same ones.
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

NodeLoader* NodeLoaders::find(const std::string& className) const
{
    auto loader = m_loaders.find(className);
    return loader == m_loaders.end() ? nullptr : loader->second.get();
}

}

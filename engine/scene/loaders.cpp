#include "engine/scene/loaders.h"

#include "engine/draw/sprite.h"
#include "engine/node/layer.h"
#include "engine/scene/particles.h"
#include "engine/text/bitmap_label.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll_view.h"

#include <algorithm>

namespace engine {

// A loader's node may be of another class, when the program's own loader makes it: then a property goes to the base.

Node* LayerLoader::createNode()
{
    return Layer::create();
}

Node* ColorLayerLoader::createNode()
{
    auto* layer = ColorLayer::create();
    layer->setOpacity(255);
    return layer;
}

SpriteLoader::SpriteLoader()
{
    declare("displayFrame", Type::SpriteFrame);
    declare("flip", Type::Flip);
    declare("blendFunc", Type::BlendFunc);
}

Node* SpriteLoader::createNode()
{
    return Sprite::create();
}

void SpriteLoader::onSpriteFrame(Node* node, const char* property, SpriteFrame* value)
{
    if (auto* sprite = as<Sprite>(node); sprite && is(property, "displayFrame"))
        sprite->setFrame(value);
    else
        NodeLoader::onSpriteFrame(node, property, value);
}

void SpriteLoader::onFlip(Node* node, const char* property, bool x, bool y)
{
    if (auto* sprite = as<Sprite>(node); sprite && is(property, "flip")) {
        sprite->setFlipX(x);
        sprite->setFlipY(y);
    } else {
        NodeLoader::onFlip(node, property, x, y);
    }
}

NineSliceLoader::NineSliceLoader()
{
    declare("spriteFrame", Type::SpriteFrame);
    declare("insets", Type::Insets);
    declare("preferedSize", Type::Size);
}

Node* NineSliceLoader::createNode()
{
    return NineSlice::create();
}

void NineSliceLoader::onSpriteFrame(Node* node, const char* property, SpriteFrame* value)
{
    if (auto* slice = as<NineSlice>(node); slice && is(property, "spriteFrame"))
        slice->setFrame(value);
    else
        NodeLoader::onSpriteFrame(node, property, value);
}

void NineSliceLoader::onInsets(Node* node, const char* property, const Insets& value)
{
    if (auto* slice = as<NineSlice>(node); slice && is(property, "insets"))
        slice->setInsets(value);
    else
        NodeLoader::onInsets(node, property, value);
}

void NineSliceLoader::onSize(Node* node, const char* property, Size value)
{
    if (auto* slice = as<NineSlice>(node); slice && is(property, "preferedSize"))
        slice->setPreferredSize(value);
    else
        NodeLoader::onSize(node, property, value);
}

LabelLoader::LabelLoader()
{
    declare("string", Type::Text);
    declare("fontName", Type::Font);
    declare("fontSize", Type::Float);
    declare("dimensions", Type::Size);
    declare("horizontalAlignment", Type::Integer);
    declare("verticalAlignment", Type::Integer);
}

Node* LabelLoader::createNode()
{
    return Label::create();
}

void LabelLoader::onText(Node* node, const char* property, const std::string& value)
{
    if (auto* label = as<Label>(node); label && is(property, "string"))
        label->setString(value);
    else
        NodeLoader::onText(node, property, value);
}

void LabelLoader::onFont(Node* node, const char* property, const std::string& value)
{
    if (auto* label = as<Label>(node); label && is(property, "fontName"))
        label->setFontName(value);
    else
        NodeLoader::onFont(node, property, value);
}

void LabelLoader::onFloat(Node* node, const char* property, float value)
{
    if (auto* label = as<Label>(node); label && is(property, "fontSize"))
        label->setFontSize(value);
    else
        NodeLoader::onFloat(node, property, value);
}

void LabelLoader::onSize(Node* node, const char* property, Size value)
{
    if (auto* label = as<Label>(node); label && is(property, "dimensions"))
        label->setDimensions(value);
    else
        NodeLoader::onSize(node, property, value);
}

void LabelLoader::onInteger(Node* node, const char* property, int value)
{
    auto* label = as<Label>(node);
    if (label && is(property, "horizontalAlignment"))
        label->setHorizontalAlignment(value);
    else if (label && is(property, "verticalAlignment"))
        label->setVerticalAlignment(value);
    else
        NodeLoader::onInteger(node, property, value);
}

BitmapLabelLoader::BitmapLabelLoader()
{
    declare("string", Type::Text);
    declare("font", Type::Font);
}

Node* BitmapLabelLoader::createNode()
{
    return BitmapLabel::create();
}

void BitmapLabelLoader::onText(Node* node, const char* property, const std::string& value)
{
    if (auto* label = as<BitmapLabel>(node); label && is(property, "string"))
        label->setString(value);
    else
        NodeLoader::onText(node, property, value);
}

void BitmapLabelLoader::onFont(Node* node, const char* property, const std::string& value)
{
    if (auto* label = as<BitmapLabel>(node); label && is(property, "font"))
        label->setFontFile(value);
    else
        NodeLoader::onFont(node, property, value);
}

ButtonLoader::ButtonLoader()
{
    declare("backgroundSpriteFrame", Type::SpriteFrame);
    declare("title", Type::Text);
    declare("fontName", Type::Font);
    declare("fontSize", Type::Float);
    declare("labelAnchorPoint", Type::Point);
    declare("preferedSize", Type::Size);
    declare("enabled", Type::Check);
    declare("swallow", Type::Check);
    declare("touchPriority", Type::Integer);
}

Node* ButtonLoader::createNode()
{
    return Button::create();
}

void ButtonLoader::onSpriteFrame(Node* node, const char* property, SpriteFrame* value)
{
    if (auto* button = as<Button>(node); button && is(property, "backgroundSpriteFrame"))
        button->setBackgroundFrame(value, stateOf(property));
    else
        NodeLoader::onSpriteFrame(node, property, value);
}

void ButtonLoader::onText(Node* node, const char* property, const std::string& value)
{
    if (auto* button = as<Button>(node); button && is(property, "title"))
        button->setTitle(value, stateOf(property));
    else
        NodeLoader::onText(node, property, value);
}

void ButtonLoader::onFont(Node* node, const char* property, const std::string& value)
{
    if (auto* button = as<Button>(node); button && is(property, "fontName"))
        button->setTitleFontName(value, stateOf(property));
    else
        NodeLoader::onFont(node, property, value);
}

void ButtonLoader::onFloat(Node* node, const char* property, float value)
{
    if (auto* button = as<Button>(node); button && is(property, "fontSize"))
        button->setTitleFontSize(value, stateOf(property));
    else
        NodeLoader::onFloat(node, property, value);
}

void ButtonLoader::onPoint(Node* node, const char* property, Point value)
{
    if (auto* button = as<Button>(node); button && is(property, "labelAnchorPoint"))
        button->setLabelAnchorPoint(value);
    else
        NodeLoader::onPoint(node, property, value);
}

void ButtonLoader::onSize(Node* node, const char* property, Size value)
{
    if (auto* button = as<Button>(node); button && is(property, "preferedSize"))
        button->setPreferredSize(value);
    else
        NodeLoader::onSize(node, property, value);
}

void ButtonLoader::onCheck(Node* node, const char* property, bool value)
{
    auto* button = as<Button>(node);
    if (button && is(property, "enabled"))
        button->setEnabled(value);
    else if (button && is(property, "swallow"))
        button->setSwallow(value);
    else
        NodeLoader::onCheck(node, property, value);
}

void ButtonLoader::onInteger(Node* node, const char* property, int value)
{
    if (auto* button = as<Button>(node); button && is(property, "touchPriority"))
        button->setTouchPriority(value);
    else
        NodeLoader::onInteger(node, property, value);
}

ScrollViewLoader::ScrollViewLoader()
{
    declare("viewSize", Type::Size);
    declare("direction", Type::Integer);
    declare("bounce", Type::Check);
    declare("clip", Type::Check);
    declare("container", Type::File);
}

Node* ScrollViewLoader::createNode()
{
    return ScrollView::create(Size());
}

void ScrollViewLoader::onSize(Node* node, const char* property, Size value)
{
    if (auto* view = as<ScrollView>(node); view && is(property, "viewSize"))
        view->setViewSize(value);
    else
        NodeLoader::onSize(node, property, value);
}

void ScrollViewLoader::onInteger(Node* node, const char* property, int value)
{
    if (auto* view = as<ScrollView>(node); view && is(property, "direction"))
        view->setDirection(value == ScrollView::Horizontal ? ScrollView::Horizontal : ScrollView::Vertical);
    else
        NodeLoader::onInteger(node, property, value);
}

void ScrollViewLoader::onCheck(Node* node, const char* property, bool value)
{
    auto* view = as<ScrollView>(node);
    if (view && is(property, "bounce"))
        view->setBounceable(value);
    else if (view && is(property, "clip"))
        view->setClipping(value);
    else
        NodeLoader::onCheck(node, property, value);
}

void ScrollViewLoader::onFile(Node* node, const char* property, Node* value)
{
    if (auto* view = as<ScrollView>(node); view && is(property, "container"))
        view->setContainer(value);
    else
        NodeLoader::onFile(node, property, value);
}

namespace {
using Config = Particles::Config;
using Numbers = std::array<float, 4>;

Particles::Range range(const Numbers& n)
{
    return { n[0], n[1] };
}

constexpr struct {
    const char* name;
    void (*set)(Config& config, const Numbers& n);
} kEmitterParts[] = {
    { "rate", [](Config& config, const Numbers& n) { config.rate = n[0]; } },
    { "max", [](Config& config, const Numbers& n) { config.max = int(std::clamp(n[0], 0.0f, 1e6f)); } },
    { "duration", [](Config& config, const Numbers& n) { config.duration = n[0]; } },
    { "area",
        [](Config& config, const Numbers& n) {
            config.area = { n[0], n[1] };
        } },
    { "gravity",
        [](Config& config, const Numbers& n) {
            config.gravity = { n[0], n[1] };
        } },
    { "life", [](Config& config, const Numbers& n) { config.life = range(n); } },
    { "speed", [](Config& config, const Numbers& n) { config.speed = range(n); } },
    { "angle", [](Config& config, const Numbers& n) { config.angle = range(n); } },
    { "startSize", [](Config& config, const Numbers& n) { config.startSize = range(n); } },
    { "endSize", [](Config& config, const Numbers& n) { config.endSize = range(n); } },
    { "spin", [](Config& config, const Numbers& n) { config.spin = range(n); } },
    { "startColor", [](Config& config, const Numbers& n) { std::ranges::copy(n, config.startColor); } },
    { "endColor", [](Config& config, const Numbers& n) { std::ranges::copy(n, config.endColor); } },
    { "autoRemove", [](Config& config, const Numbers& n) { config.autoRemove = n[0] != 0; } },
};
}

ParticlesLoader::ParticlesLoader()
{
    declare("texture", Type::Text);
    declare("blendFunc", Type::BlendFunc);
    declare("positionType", Type::Integer);
    for (auto& part : kEmitterParts)
        declare(part.name, Type::Numbers);
}

Node* ParticlesLoader::createNode()
{
    return Particles::create();
}

void ParticlesLoader::onText(Node* node, const char* property, const std::string& value)
{
    auto* particles = as<Particles>(node);
    if (!particles || !is(property, "texture"))
        return NodeLoader::onText(node, property, value);
    auto config = particles->getConfig();
    config.texture = bundlePath(value);
    particles->setConfig(config);
}

void ParticlesLoader::onInteger(Node* node, const char* property, int value)
{
    if (auto* particles = as<Particles>(node); particles && is(property, "positionType"))
        particles->setPositionType(value);
    else
        NodeLoader::onInteger(node, property, value);
}

void ParticlesLoader::onBlendFunc(Node* node, const char* property, BlendFunc value)
{
    auto* particles = as<Particles>(node);
    if (!particles)
        return NodeLoader::onBlendFunc(node, property, value);
    auto config = particles->getConfig();
    config.blend = value;
    particles->setConfig(config);
}

void ParticlesLoader::onNumbers(Node* node, const char* property, const Numbers& values)
{
    auto* particles = as<Particles>(node);
    auto part = std::ranges::find_if(kEmitterParts, [&](auto& known) { return is(property, known.name); });
    if (!particles || part == std::end(kEmitterParts))
        return NodeLoader::onNumbers(node, property, values);
    auto config = particles->getConfig();
    part->set(config, values);
    particles->setConfig(config);
}

FileLoader::FileLoader()
{
    declare("file", Type::File);
}

Node* FileLoader::createNode()
{
    return Node::create();
}

void FileLoader::onFile(Node* node, const char* property, Node* value)
{
    if (!is(property, "file"))
        return NodeLoader::onFile(node, property, value);
    node->addChild(value);
    node->setContentSize(value->getContentSize());
    node->setUserObject(value->getUserObject()); // its timelines
}

}

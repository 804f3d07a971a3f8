/*
 * Creates the engine's standard scene nodes and maps the property names of scene files to setter
 * calls on them. Each constructor here adds its entries to the table that the `NodeLoader` base
 * has already filled, so a loader also accepts the common properties, and a name defined again
 * replaces the inherited entry. The base class later finds an entry by name and calls its lambda
 * only if the node and the value fit the lambda's parameters. A new property therefore needs a
 * lambda whose value type is the one that the handler for its `Type` passes on.
 */
#include "engine/scene/loaders.h"

#include "engine/draw/sprite.h"
#include "engine/node/layer.h"
#include "engine/scene/particles.h"
#include "engine/text/bitmap_label.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll_view.h"

namespace engine {

Node* LayerLoader::createNode()
{
    return Layer::create();
}

Node* ColorLayerLoader::createNode()
{
    // Properties are applied after creation, so these values remain if a file gives no `color` or
    // `opacity`.
    return ColorLayer::create(255, 255, 255, 255);
}

Node* SpriteLoader::createNode()
{
    return Sprite::create();
}

SpriteLoader::SpriteLoader()
{
    property("displayFrame", Type::SpriteFrame, [](Sprite& sprite, SpriteFrame* frame) { sprite.setFrame(frame); });
    // `onFlip` passes both axes as one pair, so x and y are set together: [true, false] flips x
    // and also clears an earlier flip of y.
    property("flip", Type::Flip, [](Sprite& sprite, std::pair<bool, bool> flip) {
        sprite.setFlipX(flip.first);
        sprite.setFlipY(flip.second);
    });
    // Takes any `Node`, not just a `Sprite`, so it still works for a derived loader that creates
    // another class.
    property("blendFunc", Type::BlendFunc, [](Node& node, BlendFunc blend) { node.setBlendFunc(blend); });
}

Node* NineSliceLoader::createNode()
{
    return NineSlice::create();
}

NineSliceLoader::NineSliceLoader()
{
    property("spriteFrame", Type::SpriteFrame, [](NineSlice& slice, SpriteFrame* frame) { slice.setFrame(frame); });
    property("insets", Type::Insets, [](NineSlice& slice, const Insets& insets) { slice.setInsets(insets); });
    // Names are compared exactly with those in the scene file, so this spelling is part of the
    // file format and can't be changed here alone.
    property("preferedSize", Type::Size, [](NineSlice& slice, Size size) { slice.setPreferredSize(size); });
}

Node* LabelLoader::createNode()
{
    return Label::create();
}

LabelLoader::LabelLoader()
{
    property("string", Type::Text, [](Label& label, const std::string& text) { label.setString(text); });
    property("fontName", Type::Font, [](Label& label, const std::string& font) { label.setFontName(font); });
    property("fontSize", Type::Float, [](Label& label, float size) { label.setFontSize(size); });
    property("dimensions", Type::Size, [](Label& label, Size size) { label.setDimensions(size); });
    property("horizontalAlignment", Type::Integer, [](Label& label, int side) { label.setHorizontalAlignment(side); });
    property("verticalAlignment", Type::Integer, [](Label& label, int side) { label.setVerticalAlignment(side); });
    // `setStroke` takes size and colour together, but a file gives them as two properties. Each
    // setter reads the other half back from the label, so they can come in either order and
    // neither undoes the other.
    property("outline", Type::Float, [](Label& label, float size) { label.setStroke(size, label.getStrokeColor()); });
    property(
        "outlineColor", Type::Color, [](Label& label, Color color) { label.setStroke(label.getStrokeSize(), color); });
}

Node* BitmapLabelLoader::createNode()
{
    return BitmapLabel::create();
}

BitmapLabelLoader::BitmapLabelLoader()
{
    property("string", Type::Text, [](BitmapLabel& label, const std::string& text) { label.setString(text); });
    property("font", Type::Font, [](BitmapLabel& label, const std::string& file) { label.setFontFile(file); });
}

Node* ButtonLoader::createNode()
{
    return Button::create();
}

ButtonLoader::ButtonLoader()
{
    // The third parameter receives the state from the end of the name: "title|2" sets the title
    // for state 2, and a plain "title" counts as state 1.
    property("backgroundSpriteFrame", Type::SpriteFrame,
        [](Button& button, SpriteFrame* frame, int state) { button.setBackgroundFrame(frame, state); });
    property(
        "title", Type::Text, [](Button& button, const std::string& text, int state) { button.setTitle(text, state); });
    property(
        "titleColor", Type::Color, [](Button& button, Color color, int state) { button.setTitleColor(color, state); });
    // There's no state parameter here, so the outline is set for the button as a whole. A state at
    // the end of the name is accepted but ignored.
    property("titleOutline", Type::Float, [](Button& button, float size) { button.setTitleOutline(size); });
    property("titleOutlineColor", Type::Color, [](Button& button, Color color) { button.setTitleOutlineColor(color); });
    property("fontName", Type::Font,
        [](Button& button, const std::string& font, int state) { button.setTitleFontName(font, state); });
    property(
        "fontSize", Type::Float, [](Button& button, float size, int state) { button.setTitleFontSize(size, state); });
    property("labelAnchorPoint", Type::Point, [](Button& button, Point anchor) { button.setLabelAnchorPoint(anchor); });
    property("preferedSize", Type::Size, [](Button& button, Size size) { button.setPreferredSize(size); });
    property("enabled", Type::Check, [](Button& button, bool enabled) { button.setEnabled(enabled); });
    property("swallow", Type::Check, [](Button& button, bool swallow) { button.setSwallow(swallow); });
    property("touchPriority", Type::Integer, [](Button& button, int priority) { button.setTouchPriority(priority); });
}

Node* ScrollViewLoader::createNode()
{
    // The view has only a default size until the `viewSize` property is applied.
    return ScrollView::create(Size());
}

ScrollViewLoader::ScrollViewLoader()
{
    property("viewSize", Type::Size, [](ScrollView& view, Size size) { view.setViewSize(size); });
    // A file may hold any number here. Only the value of `Horizontal` selects that direction;
    // every other number becomes `Vertical`, so the view gets no unknown direction.
    property("direction", Type::Integer, [](ScrollView& view, int direction) {
        view.setDirection(direction == ScrollView::Horizontal ? ScrollView::Horizontal : ScrollView::Vertical);
    });
    property("bounce", Type::Check, [](ScrollView& view, bool bounce) { view.setBounceable(bounce); });
    property("clip", Type::Check, [](ScrollView& view, bool clip) { view.setClipping(clip); });
    property("container", Type::File, [](ScrollView& view, Node* root) { view.setContainer(root); });
}

Node* ParticlesLoader::createNode()
{
    return Particles::create();
}

ParticlesLoader::ParticlesLoader()
{
    using Config = Particles::Config;
    using Range = Particles::Range;
    // Defines a property that sets one member of the emitter's config.
    auto part = [this]<class Value>(const char* name, Type type, Value Config::*member) {
        using Given = std::conditional_t<std::is_same_v<Value, Range>, std::array<float, 4>, Value>;
        // `Numbers` arrives as four floats, while a `Range` has two: [90, 15] comes in as {90, 15,
        // 0, 0} and becomes 90 plus or minus 15, and [90] alone gets a spread of 0. `member` is
        // captured by value, since the setter runs after this constructor has returned.
        property(name, type, [member](Particles& particles, const Given& value) {
            // Changes a copy and hands it back whole, because `setConfig` compares it with the old
            // config and also has to load the texture, limit `max` and set the blend function.
            // Members set by earlier properties are kept.
            auto config = particles.getConfig();
            if constexpr (std::is_same_v<Value, Range>)
                config.*member = { value[0], value[1] };
            else
                config.*member = value;
            particles.setConfig(config);
        });
    };
    // The member's type decides what the setter expects, and `Type` decides which handler delivers
    // the value. Both must agree: `rate` with `Type::Integer` would still compile, but the
    // property would be refused at run time.
    part("texture", Type::Text, &Config::texture);
    part("rate", Type::Float, &Config::rate);
    part("max", Type::Integer, &Config::max);
    part("duration", Type::Float, &Config::duration);
    part("area", Type::Size, &Config::area);
    part("gravity", Type::Point, &Config::gravity);
    part("life", Type::Numbers, &Config::life);
    part("speed", Type::Numbers, &Config::speed);
    part("angle", Type::Numbers, &Config::angle);
    part("startSize", Type::Numbers, &Config::startSize);
    part("endSize", Type::Numbers, &Config::endSize);
    part("spin", Type::Numbers, &Config::spin);
    // Colours are arrays of four already, so they're stored unchanged. If the file gives only
    // three numbers, the alpha is 0.
    part("startColor", Type::Numbers, &Config::startColor);
    part("endColor", Type::Numbers, &Config::endColor);
    part("blendFunc", Type::BlendFunc, &Config::blend);
    part("autoRemove", Type::Check, &Config::autoRemove);
    property("positionType", Type::Integer, [](Particles& particles, int type) { particles.setPositionType(type); });
}

// Inherits `createNode`, so the nested root hangs below a plain `Node`. That node takes the outer
// file's properties, such as the position, while the root keeps its own.
FileLoader::FileLoader()
{
    property("file", Type::File, [](Node& node, Node* root) {
        node.addChild(root);
        // Replaces a `contentSize` that was set before. If the outer file sets one after `file`,
        // that one wins.
        node.setContentSize(root->getContentSize());
        node.setUserObject(root->getUserObject());
    });
}

}

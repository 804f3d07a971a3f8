#pragma once

#include "engine/draw/frame.h"
#include "engine/draw/nine_slice.h"
#include "engine/node/node.h"

#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <variant>

namespace engine {

// A `custom` entry of a scene file.
using PropertyValue = std::variant<bool, double, std::string>;

// Makes the nodes of one class and sets their properties. A loader of the program's own overrides `createNode` and the
// handlers, passes unknown names to its base, and declares the type of new properties in its constructor:
//
//     struct StrokeLabelLoader : LabelLoader {
//         StrokeLabelLoader() { declare("strokesize", Type::Float); }
//         Node* createNode() override { return StrokeLabel::create(); }
//         void onFloat(Node* node, const char* property, float value) override;
//     };
//
// A property of a control's state comes with the state behind a bar: "title|1".
class NodeLoader {
public:
    enum class Type {
        Point, // [x, y]
        Size, // [width, height]
        ScaledFloat, // n or [x, y]: a pair for both axes
        Float,
        Integer,
        Byte, // 0 to 255
        Color, // [r, g, b]
        Flip, // [x, y], booleans
        BlendFunc, // [source, destination], GL factors
        Check, // boolean
        Text,
        Font, // a font's name
        SpriteFrame, // a frame's name
        Insets, // [left, top, right, bottom]
        Numbers, // up to four; missing ones are 0
        File, // a nested scene file
    };

    NodeLoader();
    virtual ~NodeLoader() = default;

    virtual Node* createNode();

    virtual void onPoint(Node* node, const char* property, Point value);
    virtual void onSize(Node* node, const char* property, Size value);
    virtual void onScaledFloat(Node* node, const char* property, float x, float y);
    virtual void onFloat(Node* node, const char* property, float value);
    virtual void onInteger(Node* node, const char* property, int value);
    virtual void onByte(Node* node, const char* property, int value);
    virtual void onColor(Node* node, const char* property, Color value);
    virtual void onFlip(Node* node, const char* property, bool x, bool y);
    virtual void onBlendFunc(Node* node, const char* property, BlendFunc value);
    virtual void onCheck(Node* node, const char* property, bool value);
    virtual void onText(Node* node, const char* property, const std::string& value);
    virtual void onFont(Node* node, const char* property, const std::string& value);
    virtual void onSpriteFrame(Node* node, const char* property, SpriteFrame* value);
    virtual void onInsets(Node* node, const char* property, const Insets& value);
    virtual void onNumbers(Node* node, const char* property, const std::array<float, 4>& values);
    virtual void onFile(Node* node, const char* property, Node* value); // the file's root
    virtual void onLoaded(Node* node) { } // all properties are set

    // The declared type of a property, without its state; null when nobody declared it.
    const Type* typeOf(std::string_view property) const;

protected:
    void declare(const std::string& property, Type type) { m_types[property] = type; }
    void unknown(Node* node, const char* property); // one log line
    static bool is(const char* property, std::string_view name); // whatever its state
    static int stateOf(const char* property); // 1 without one

private:
    std::map<std::string, Type, std::less<>> m_types;
};

// Paths inside scene files are taken under "publish/"; a name without a folder may be one of a frame or a font.
std::string bundlePath(const std::string& path);

// Loaders by class name. A later one replaces the earlier, for nested files too.
class NodeLoaders {
public:
    static NodeLoaders standard(); // the engine's classes
    void add(const std::string& className, std::shared_ptr<NodeLoader> loader);
    NodeLoader* find(const std::string& className) const; // null for an unknown class

private:
    std::map<std::string, std::shared_ptr<NodeLoader>> m_loaders;
};

}

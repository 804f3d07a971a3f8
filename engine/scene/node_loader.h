#pragma once

#include "engine/draw/frame.h"
#include "engine/draw/nine_slice.h"
#include "engine/node/node.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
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
    virtual void onFile(Node* node, const char* property, Node* value);
    virtual void onLoaded(Node* node) { } // all properties are set

    // The declared type of a property, without its state; null when nobody declared it.
    const Type* typeOf(const std::string& property) const;

protected:
    void declare(const std::string& property, Type type) { m_types[property] = type; }
    void unknown(Node* node, const char* property); // one log line

private:
    std::map<std::string, Type> m_types;
};

// Loaders by class name. A later one replaces the earlier, for nested files too.
class NodeLoaders {
public:
    static NodeLoaders standard(); // the engine's classes
    void add(const std::string& className, std::shared_ptr<NodeLoader> loader);
    NodeLoader* find(const std::string& className) const; // that of Node for an unknown class

private:
    std::map<std::string, std::shared_ptr<NodeLoader>> m_loaders;
};

}

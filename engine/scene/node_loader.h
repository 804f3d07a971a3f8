#pragma once

#include "engine/draw/frame.h"
#include "engine/draw/nine_slice.h"
#include "engine/node/node.h"

#include <any>
#include <array>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <variant>

namespace engine {

// The value of a `custom` entry in a scene file.
using PropertyValue = std::variant<bool, double, std::string>;

// Creates the nodes of one class and sets their properties. The game's own loaders override `createNode`, and define
// new properties in their constructor:
//
//     struct StrokeLabelLoader : LabelLoader {
//         StrokeLabelLoader() {
//             property("strokesize", Type::Float, [](StrokeLabel& label, float size) { label.setStrokeSize(size); });
//         }
//         Node* createNode() override { return StrokeLabel::create(); }
//     };
//
// Instead of defining a property, a loader can declare only its type and override a handler, such as `onFloat`. The
// handler must pass unknown names to the base class.
//
// In scene files, a property for one state of a control has that state's number in its name: "title|1".
class NodeLoader {
public:
    enum class Type {
        Point, // [x, y]
        Size, // [width, height]
        ScaledFloat, // one number for both axes, or [x, y]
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

    virtual void onPoint(Node* node, const char* property, Point value) { set(node, property, value); }
    virtual void onSize(Node* node, const char* property, Size value) { set(node, property, value); }
    virtual void onScaledFloat(Node* node, const char* property, float x, float y)
    {
        set(node, property, Point { x, y });
    }
    virtual void onFloat(Node* node, const char* property, float value) { set(node, property, value); }
    virtual void onInteger(Node* node, const char* property, int value) { set(node, property, value); }
    virtual void onByte(Node* node, const char* property, int value) { set(node, property, value); }
    virtual void onColor(Node* node, const char* property, Color value) { set(node, property, value); }
    virtual void onFlip(Node* node, const char* property, bool x, bool y) { set(node, property, std::pair { x, y }); }
    virtual void onBlendFunc(Node* node, const char* property, BlendFunc value) { set(node, property, value); }
    virtual void onCheck(Node* node, const char* property, bool value) { set(node, property, value); }
    virtual void onText(Node* node, const char* property, const std::string& value) { set(node, property, value); }
    virtual void onFont(Node* node, const char* property, const std::string& value) { set(node, property, value); }
    virtual void onSpriteFrame(Node* node, const char* property, SpriteFrame* value) { set(node, property, value); }
    virtual void onInsets(Node* node, const char* property, const Insets& value) { set(node, property, value); }
    virtual void onNumbers(Node* node, const char* property, const std::array<float, 4>& value)
    {
        set(node, property, value);
    }
    // `value` is the root of the nested file.
    virtual void onFile(Node* node, const char* property, Node* value) { set(node, property, value); }
    virtual void onLoaded(Node* node) { } // called when all properties are set

    // Returns a property's declared type, or null if there's none. A state at the end of `name`, such as "|1", is
    // ignored.
    const Type* typeOf(std::string_view name) const;

protected:
    void declare(const std::string& name, Type type) { m_properties[name] = { type, {} }; }
    // `set` is called with the node, the value, and optionally the state. Its first parameter has the type of the nodes
    // that have this property. For nodes of any other type, which a derived loader may create, the property is refused.
    template <class F>
    void property(const std::string& name, Type type, F set)
    {
        m_properties[name] = { type, setter(std::function(std::move(set))) };
    }

private:
    using Setter = std::function<bool(Node*, const std::any&, int state)>; // returns false if a type doesn't match
    struct Property {
        Type type;
        Setter set;
    };

    template <class T, class Value, class... State>
    static Setter setter(std::function<void(T&, Value, State...)> function)
    {
        return [function](Node* node, const std::any& any, int state) {
            auto* target = as<T>(node);
            auto* value = std::any_cast<std::decay_t<Value>>(&any);
            if (!target || !value)
                return false;
            if constexpr (sizeof...(State) > 0)
                function(*target, *value, state);
            else
                function(*target, *value);
            return true;
        };
    }
    void set(Node* node, const char* name, const std::any& value);

    std::map<std::string, Property, std::less<>> m_properties;
};

// Scene files leave out the "publish/" at the start of a path; this adds it. A name without a folder stays as it is,
// since it may be the name of a frame or a font.
std::string bundlePath(const std::string& path);

// Finds loaders by class name. `add` replaces an earlier loader for the same class.
class NodeLoaders {
public:
    static NodeLoaders standard(); // the engine's classes
    void add(const std::string& className, std::shared_ptr<NodeLoader> loader);
    NodeLoader* find(const std::string& className) const; // null for an unknown class

private:
    std::map<std::string, std::shared_ptr<NodeLoader>> m_loaders;
};

}

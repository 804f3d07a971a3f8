#pragma once

#include "engine/action/scheduler.h"
#include "engine/base/geometry.h"
#include "engine/base/object.h"

#include <string>
#include <vector>

namespace engine {

class Action;
class Program;

// An element of the tree that is drawn, with its position, look and children.
class Node : public Object {
public:
    static Node* create() { return make<Node>(); }
    Node();
    ~Node() override;
    virtual bool init() { return true; }
    Node* asNode() final { return this; }

    // Position and size, in points. The origin is at the bottom left, and y points up.
    void setPosition(Point position);
    void setPosition(float x, float y) { setPosition(Point { x, y }); }
    Point getPosition() const { return m_position; }
    void setPositionX(float x) { setPosition({ x, m_position.y }); }
    void setPositionY(float y) { setPosition({ m_position.x, y }); }
    float getPositionX() const { return m_position.x; }
    float getPositionY() const { return m_position.y; }
    virtual void setAnchorPoint(Point anchor);
    Point getAnchorPoint() const { return m_anchor; }
    // If true, the position is that of the lower-left corner. The node still rotates about the anchor.
    virtual void setIgnoreAnchor(bool ignore);
    bool isIgnoreAnchor() const { return m_ignoreAnchor; }
    virtual void setContentSize(Size size);
    virtual Size getContentSize() const { return m_contentSize; } // overriding this doesn't change the node's transform
    void setScale(float scale) { setScale(scale, scale); }
    void setScale(float x, float y);
    void setScaleX(float x) { setScale(x, m_scaleY); }
    void setScaleY(float y) { setScale(m_scaleX, y); }
    float getScale() const { return m_scaleX; }
    float getScaleX() const { return m_scaleX; }
    float getScaleY() const { return m_scaleY; }
    void setRotation(float degrees); // clockwise
    float getRotation() const { return m_rotation; }
    void setSkew(float x, float y);
    void setSkewX(float x) { setSkew(x, m_skewY); }
    void setSkewY(float y) { setSkew(m_skewX, y); }
    float getSkewX() const { return m_skewX; }
    float getSkewY() const { return m_skewY; }

    // Conversions between coordinate spaces. World space is the space in which the topmost ancestor is positioned.
    Transform nodeToParent() const;
    Transform nodeToWorld() const;
    Point toNodeSpace(Point world) const;
    Point toWorldSpace(Point local) const;
    Point toNodeSpaceAR(Point world) const; // relative to the anchor
    Point toWorldSpaceAR(Point local) const;
    Rect getBoundingBox() const; // in the parent's space

    virtual void setVisible(bool visible) { m_visible = visible; }
    bool isVisible() const { return m_visible; }
    virtual void setColor(Color color);
    Color getColor() const { return m_color; }
    virtual void setOpacity(int opacity); // 0 to 255
    int getOpacity() const { return m_opacity; }
    void setCascadeColorEnabled(bool on);
    bool isCascadeColorEnabled() const { return m_cascadeColor; }
    void setCascadeOpacityEnabled(bool on);
    bool isCascadeOpacityEnabled() const { return m_cascadeOpacity; }
    virtual void updateDisplayedColor(Color parent);
    virtual void updateDisplayedOpacity(int parent);
    Color getDisplayedColor() const { return m_displayedColor; }
    int getDisplayedOpacity() const { return m_displayedOpacity; }
    virtual void setOpacityModifyRGB(bool modify) { m_opacityModifyRgb = modify; }
    bool isOpacityModifyRGB() const { return m_opacityModifyRgb; }
    void setProgram(Program* program); // null restores the class's standard program
    Program* getProgram() const { return m_program; }
    void setBlendFunc(BlendFunc blend) { m_blend = blend; }
    BlendFunc getBlendFunc() const { return m_blend; }

    // Children, in drawing order: by z-order, then in the order of adding. Setting a node's z-order again moves it in
    // front of siblings with the same z-order.
    void addChild(Node* child) { addChild(child, child ? child->m_zOrder : 0); }
    void addChild(Node* child, int z) { addChild(child, z, child ? child->m_tag : -1); }
    virtual void addChild(Node* child, int z, int tag); // a child with another parent is moved, without clean-up
    void setZOrder(int z);
    int getZOrder() const { return m_zOrder; }
    Node* getParent() const { return m_parent; }
    const std::vector<Ref<Node>>& getChildren() const;
    int getChildrenCount() const { return m_children ? int(m_children->size()) : 0; }
    Node* getFirstChild() const { return getChildrenCount() ? getChildren().front().get() : nullptr; }
    Node* getLastChild() const { return getChildrenCount() ? getChildren().back().get() : nullptr; }
    Node* getChildByTag(int tag) const; // the first match or null
    // Clean-up ends the actions, timers and timelines of the whole subtree. Without clean-up they're paused until the
    // node is added again. Button handlers always stay bound.
    virtual void removeChild(Node* child, bool cleanup = true);
    void removeChildByTag(int tag, bool cleanup = true);
    void removeFromParent(bool cleanup = true);
    virtual void removeAllChildren(bool cleanup = true);

    void setTag(int tag) { m_tag = tag; }
    int getTag() const { return m_tag; }
    void setName(std::string name) { m_name = std::move(name); }
    const std::string& getName() const { return m_name; } // its name in the scene file
    void setUserData(void* data) { m_userData = data; }
    void* getUserData() const { return m_userData; }
    void setUserObject(Object* object) { m_userObject = object; }
    Object* getUserObject() const { return m_userObject; }

    void setAllowTouch(bool allow) { m_allowTouch = allow; }
    bool isAllowTouch() const { return m_allowTouch; }
    bool hasAllowTouchParents() const; // true if all ancestors allow touch; this node's own flag isn't checked
    bool hasVisibleParents() const; // true if this node and all its ancestors are visible

    // Called when the node enters or leaves the stage, or is cleaned up. Overrides must call the base class first,
    // which passes the call on to the children.
    virtual void onEnter();
    virtual void onExit();
    virtual void cleanup();
    bool isRunning() const { return m_running; } // is on stage
    int enteredInFrame() const { return m_enteredInFrame; }

    // Called in each frame, from `scheduleUpdate` until `unscheduleUpdate`.
    virtual void update(float dt) { }
    void scheduleUpdate();
    void unscheduleUpdate();
    virtual void visit(); // draws the whole subtree
    virtual void draw() { } // draws only the node

    // Timers, such as `schedule(&MapView::tick, 0.3f)`. They run only while the node is on stage. Interval 0 means
    // every frame.
    template <class T>
    void schedule(void (T::*function)(float), float interval = 0, int repeat = kForever, float delay = 0)
    {
        scheduleCallback(Callback(static_cast<T*>(this), function), interval, repeat, delay);
    }
    template <class T>
    void scheduleOnce(void (T::*function)(float), float delay)
    {
        scheduleCallback(Callback(static_cast<T*>(this), function), 0, 0, delay);
    }
    template <class T>
    void unschedule(void (T::*function)(float))
    {
        unscheduleCallback(Callback(static_cast<T*>(this), function));
    }
    void scheduleCallback(const Callback<void(float)>& callback, float interval, int repeat, float delay);
    void unscheduleCallback(const Callback<void(float)>& callback);
    void unscheduleAll();

    Action* runAction(Action* action);
    void stopAction(Action* action);
    void stopActionByTag(int tag);
    void stopAllActions();
    Action* getActionByTag(int tag) const;
    int getRunningActionCount() const;
    void pauseActions() { m_actionsPaused = true; } // also holds back actions that are started during the pause
    void resumeActions() { m_actionsPaused = false; }
    bool areActionsPaused() const { return m_actionsPaused; }

protected:
    void drawChildren(bool behind); // if `behind`, draws the children with a negative z-order, otherwise the rest

private:
    using Children = std::vector<Ref<Node>>;

    Children& changeChildren();
    void sortChildren() const;
    template <class Visit>
    void eachChild(Visit visit);
    void leave(const Ref<Node>& child, bool cleanup);
    bool isBefore(const Node& sibling) const;
    Point anchorInPoints() const { return { m_anchor.x * m_contentSize.width, m_anchor.y * m_contentSize.height }; }

    Node* m_parent = nullptr;
    // Null if there are no children. If children are added or removed while a loop goes over this list, the loop keeps
    // the old list, and the node gets a changed copy.
    mutable std::shared_ptr<Children> m_children;
    mutable uint64_t m_lastSorted = 0; // children with a greater `m_arrival` were added or moved after the last sort
    mutable bool m_childrenSorted = true;
    Point m_position;
    Point m_anchor;
    Size m_contentSize;
    float m_scaleX = 1, m_scaleY = 1;
    float m_rotation = 0;
    float m_skewX = 0, m_skewY = 0;
    mutable Transform m_transform;
    mutable bool m_transformDirty = true;
    int m_zOrder = 0;
    uint64_t m_arrival = 0; // higher for nodes that were added later; orders siblings with the same z-order
    int m_enteredInFrame = 0;
    int m_tag = -1;
    std::string m_name;
    void* m_userData = nullptr;
    Ref<Object> m_userObject;
    Ref<Program> m_program;
    BlendFunc m_blend;
    Color m_color, m_displayedColor;
    uint8_t m_opacity = 255, m_displayedOpacity = 255;
    bool m_visible = true;
    bool m_allowTouch = true;
    bool m_ignoreAnchor = false;
    bool m_cascadeColor = false, m_cascadeOpacity = false;
    bool m_opacityModifyRgb = true;
    bool m_running = false;
    bool m_leaving = false; // its parent is removing it
    bool m_actionsPaused = false;
};

}

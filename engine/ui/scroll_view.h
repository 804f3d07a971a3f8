#pragma once

#include "engine/node/layer.h"

namespace engine {

class ScrollView;

class ScrollViewDelegate : public Delegate {
public:
    virtual void scrollViewDidScroll(ScrollView* view) { } // called for every change of the offset
    virtual void scrollViewScrollOver(ScrollView* view) { } // the view has come to rest
    virtual void scrollViewDidZoom(ScrollView* view) { } // never called, since no view can be zoomed
};

// Shows a part of a larger container, which the player can scroll. The offset is the position of the container's
// lower-left corner in the view. It ranges from (view size - content size) to 0. Content smaller than the view is
// placed at its top left.
class ScrollView : public Layer {
public:
    enum Direction { Horizontal = 0, Vertical = 1 };

    static ScrollView* create(Size viewSize, Node* container = nullptr);
    bool init() override { return init({ 200, 200 }, nullptr); }
    virtual bool init(Size viewSize, Node* container);

    void setDelegate(ScrollViewDelegate* delegate) { m_delegate = delegate; }
    ScrollViewDelegate* getDelegate() const { return m_delegate; }
    virtual void setDirection(Direction direction) { m_direction = direction; }
    Direction getDirection() const { return m_direction; }
    virtual void setViewSize(Size size);
    Size getViewSize() const { return m_viewSize; }
    void setBounceable(bool bounce) { m_bounce = bounce; }
    bool isBounceable() const { return m_bounce; }
    void setClipping(bool clip) { m_clip = clip; }
    bool isClipping() const { return m_clip; }
    void setContainer(Node* container);
    Node* getContainer() const { return m_container; }

    // These functions change or measure the container, not the view.
    void setContentSize(Size size) override;
    Size getContentSize() const override;
    using Layer::addChild;
    void addChild(Node* child, int z, int tag) override; // adds the child to the container
    void removeChild(Node* child, bool cleanup = true) override;
    void removeAllChildren(bool cleanup = true) override;

    // Until the next touch, the offset is kept as given, even if it isn't between minContainerOffset() and
    // maxContainerOffset().
    void setContentOffset(Point offset, bool animated = false); // animated: in 0.2 s
    void setContentOffsetInDuration(Point offset, float seconds);
    Point getContentOffset() const; // up to date even if other code moves the container
    Point minContainerOffset() const;
    Point maxContainerOffset() const;
    Point clampOffset(Point offset) const;

    bool isDragging() const { return m_dragging; }
    // While a finger scrolls the list, this is the distance of the finger's last move. While the list coasts, this is
    // the list's speed in points per frame.
    Point getScrollDistance() const { return m_scrollDistance; }
    void setScrollDistance(Point distance) { m_scrollDistance = distance; } // (0, 0) stops coasting
    void setTouchEnabled(bool on) override; // false: takes no touch at all
    void setScrollEnabled(bool on); // false: the list stands still, but its rows can be tapped
    bool isScrollEnabled() const { return m_scrollEnabled; }

    virtual void scrollViewDidScroll(ScrollView* view) { }
    bool ccTouchBegan(Touch* touch) override;
    bool dragMayBegin(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;
    void touchTaken(Touch* touch) override;
    void update(float dt) override; // moves the content while it coasts, bounces back or glides to an offset
    void visit() override;
    void onEnter() override;
    void onExit() override;

    Rect viewRect() const; // in world space
    bool isInView(Point world) const;

protected:
    bool follows(Touch* touch) const { return m_touch && m_touch == touch; }
    // True while the list is offered a touch with which it can only scroll, see `dragMayBegin`.
    bool isOverhearing() const { return m_overhearing; }
    void startAt(Point offset); // sets the offset, ends all movement and always notifies the delegate
    // Changes the content's size without moving its top or ending any movement. Doesn't notify the delegate.
    void resizeInPlace(Size size);
    void offsetChanged(); // calls `scrollViewDidScroll` of this view and of its delegate
    virtual void dragBegan(); // the finger has moved far enough to scroll
    virtual void touchLost(); // the view stops following the touch before the finger is lifted
    virtual void cameToRest(); // notifies the delegate

private:
    struct Glide { // an animated change of the offset
        Point from, to;
        float duration = 0, elapsed = 0;
    };
    void placeContainer(Point offset); // doesn't notify the delegate
    void moveContainer(Point offset);
    void glideTo(Point offset, float seconds);
    void glide(float dt);
    void coast(float dt);
    Point alongDirection(Point distance) const;
    bool isOutside() const;

    WeakRef<ScrollViewDelegate> m_delegate;
    Ref<Node> m_container;
    Ref<Touch> m_touch;
    bool m_overhearing = false;
    Point m_grip; // where the finger last was, in the view
    double m_gripTime = 0;
    Size m_viewSize;
    Point m_scrollDistance;
    Glide m_glide;
    Direction m_direction = Vertical;
    bool m_bounce = true;
    bool m_clip = true;
    bool m_scrollEnabled = true;
    bool m_dragging = false;
    bool m_moving = false; // true until the view has come to rest
    // Whether code has set the offset since the last touch. Such an offset is kept even if it's outside the range.
    bool m_keepOffset = false;
};

}

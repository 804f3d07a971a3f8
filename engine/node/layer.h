#pragma once

#include "engine/input/touch.h"
#include "engine/node/node.h"

namespace engine {

// The root of all nodes on stage. It's as large as the director's design size.
class Scene : public Node {
public:
    static Scene* create() { return make<Scene>(); }
    bool init() override;
};

// A node that can receive touches, keys and the accelerometer's data. It's as large as the director's design size, and
// positioned by its lower-left corner.
class Layer : public Node, public TouchReceiver {
public:
    static Layer* create() { return make<Layer>(); }
    Layer();
    ~Layer() override;
    bool init() override;
    void onEnter() override;
    void onExit() override;

    virtual void setTouchEnabled(bool on);
    bool isTouchEnabled() const { return m_touchEnabled; }
    virtual void setTouchPriority(int priority); // layers with a lower number receive touches first
    int getTouchPriority() const { return m_touchPriority; }
    void setKeysEnabled(bool on);
    bool isKeysEnabled() const { return m_keysEnabled; }
    void setAccelerometerEnabled(bool on);
    bool isAccelerometerEnabled() const { return m_accelerometerEnabled; }

    // Called when the layer is on stage and touch is enabled. The base class uses the layer's priority and swallows
    // touches.
    virtual void registerWithTouchDispatcher();
    // Returns whether the layer claims the touch. Also called for touches outside the layer's bounds, so overrides must
    // check the position.
    bool ccTouchBegan(Touch* touch) override { return false; }
    void ccTouchMoved(Touch* touch) override { }
    void ccTouchEnded(Touch* touch) override { }
    // Calls `ccTouchEnded` with a position far outside the screen. This makes a node that is being dragged return to
    // its place.
    void ccTouchCancelled(Touch* touch) override;
    virtual void keyBackClicked() { }
    virtual void didAccelerate(double x, double y, double z, double time) { } // acceleration in g

    Node* touchNode() override { return this; }

private:
    int m_touchPriority = 0;
    bool m_touchEnabled = false;
    bool m_keysEnabled = false;
    bool m_accelerometerEnabled = false;
};

class ColorLayer : public Layer {
public:
    static ColorLayer* create(int red, int green, int blue, int alpha);
    static ColorLayer* create(int red, int green, int blue, int alpha, Size size);
    static ColorLayer* create() { return create(0, 0, 0, 0); }
    bool init(int red, int green, int blue, int alpha);
    void draw() override;
};

}

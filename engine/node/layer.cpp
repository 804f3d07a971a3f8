/*
 * Gives nodes the size of the director's window and connects them to the player's input. A layer
 * remembers in flags which input it wants, but is registered only while on stage: `onEnter`
 * registers it by its flags, and the setters do so at once if it is running. `onExit` unregisters
 * it and leaves the flags alone, so a layer that is added again resumes its input.
 */
#include "engine/node/layer.h"

#include "engine/app/director.h"
#include "engine/draw/shapes.h"
#include "engine/input/keys.h"

namespace engine {

bool Scene::init()
{
    setAnchorPoint({ 0.5f, 0.5f }); // so that a scene can be rotated about its centre
    setIgnoreAnchor(true);
    setContentSize(Director::get().getWinSize());
    return true;
}

Layer::Layer()
{
    Node::setAnchorPoint({ 0.5f, 0.5f });
    Node::setIgnoreAnchor(true);
}

Layer::~Layer()
{
    // Destroying a parent doesn't call `onExit` on its children, so the layer can still be
    // registered here.
    TouchDispatcher::get().remove(this);
    Keys::removeKeyReceiver(this);
    Keys::removeTiltReceiver(this);
}

bool Layer::init()
{
    setContentSize(Director::get().getWinSize());
    return true;
}

void Layer::onEnter()
{
    Node::onEnter();
    if (!isRunning()) // a child's `onEnter` has removed this layer
        return;
    if (m_touchEnabled)
        registerWithTouchDispatcher();
    if (m_keysEnabled)
        Keys::addKeyReceiver(this);
    if (m_accelerometerEnabled)
        Keys::addTiltReceiver(this);
}

void Layer::onExit()
{
    Node::onExit();
    TouchDispatcher::get().remove(this);
    Keys::removeKeyReceiver(this);
    Keys::removeTiltReceiver(this);
}

void Layer::setTouchEnabled(bool on)
{
    if (m_touchEnabled == on)
        return;
    m_touchEnabled = on;
    if (!isRunning())
        return;
    if (on)
        registerWithTouchDispatcher();
    else
        TouchDispatcher::get().remove(this);
}

void Layer::setTouchPriority(int priority)
{
    m_touchPriority = priority;
    if (m_touchEnabled && isRunning())
        TouchDispatcher::get().setPriority(this, priority);
}

void Layer::setKeysEnabled(bool on)
{
    m_keysEnabled = on;
    // Switching on while off stage also takes the second branch. Only the flag counts then, and
    // `onEnter` adds the receiver.
    if (on && isRunning())
        Keys::addKeyReceiver(this);
    else
        Keys::removeKeyReceiver(this);
}

void Layer::setAccelerometerEnabled(bool on)
{
    m_accelerometerEnabled = on;
    if (on && isRunning())
        Keys::addTiltReceiver(this);
    else
        Keys::removeTiltReceiver(this);
}

void Layer::registerWithTouchDispatcher()
{
    TouchDispatcher::get().add(this, m_touchPriority, true);
}

void Layer::ccTouchCancelled(Touch* touch)
{
    // Changes the touch itself: its last real location becomes the previous one, and the start
    // stays.
    touch->moveTo({ -10000, -10000 });
    ccTouchEnded(touch);
}

ColorLayer* ColorLayer::create(int red, int green, int blue, int alpha)
{
    return make<ColorLayer>(red, green, blue, alpha);
}

ColorLayer* ColorLayer::create(int red, int green, int blue, int alpha, Size size)
{
    auto* layer = create(red, green, blue, alpha);
    // Must come after `create`, whose `init` sets the director's size.
    layer->setContentSize(size);
    return layer;
}

bool ColorLayer::init(int red, int green, int blue, int alpha)
{
    // The casts keep only the low 8 bits, so the colour parts must be 0 to 255. `setOpacity`
    // clamps the alpha itself.
    setColor({ uint8_t(red), uint8_t(green), uint8_t(blue) });
    setOpacity(alpha);
    return Layer::init();
}

void ColorLayer::draw()
{
    drawRect(Rect({}, getContentSize()), getDisplayedColor(), getDisplayedOpacity());
}

}

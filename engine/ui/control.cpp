#include "engine/ui/control.h"

#include "engine/ui/tap.h"

#include <algorithm>

namespace engine {

Control::Control()
{
    setIgnoreAnchor(false);
}

bool Control::init()
{
    // Layer::init isn't called, since it would make the control as large as the screen.
    setTouchEnabled(true);
    return true;
}

void Control::addTarget(const Callback<void(Object*, int)>& callback, int events)
{
    std::erase_if(m_targets, [](auto& target) { return !target.callback; });
    if (!callback)
        return;
    for (int event : { kTouchDown, kTouchUpInside, kTouchUpOutside })
        if (Target target { callback, event };
            (events & event) && std::find(m_targets.begin(), m_targets.end(), target) == m_targets.end())
            m_targets.push_back(target);
}

void Control::removeTarget(const Callback<void(Object*, int)>& callback, int events)
{
    std::erase_if(m_targets, [&](auto& target) { return (target.event & events) && target.callback == callback; });
}

void Control::removeTargets(Object* object)
{
    std::erase_if(m_targets, [&](auto& target) { return object && target.callback.object() == object; });
}

void Control::removeAllTargets()
{
    m_targets.clear();
}

void Control::sendEvents(int events)
{
    Ref<Control> keep(this);
    NoTapScope beside(events == kTouchUpOutside);
    for (auto& target : std::vector(m_targets))
        if ((target.event & events) && std::find(m_targets.begin(), m_targets.end(), target) != m_targets.end())
            target.callback(this, target.event);
}

void Control::setEnabled(bool enabled)
{
    if (m_enabled == enabled)
        return;
    m_enabled = enabled;
    if (!enabled)
        cancelPress();
    stateChanged();
}

void Control::setSelected(bool selected)
{
    if (m_selected == selected)
        return;
    m_selected = selected;
    stateChanged();
}

void Control::setHighlighted(bool highlighted)
{
    // Removing the highlight also cancels the press, unless the finger has already lifted. At that moment, a list
    // removes the highlights in the touched row, but the pressed button must still send its event.
    if (!highlighted && !m_lifted)
        cancelPress();
    if (m_highlighted == highlighted)
        return;
    m_highlighted = highlighted;
    stateChanged();
}

int Control::getState() const
{
    if (!m_enabled)
        return kDisabled;
    if (isHighlighted())
        return kHighlighted;
    return m_selected ? kSelected : kNormal;
}

void Control::setSwallow(bool swallow)
{
    m_swallow = swallow;
    if (isRunning() && isTouchEnabled())
        registerWithTouchDispatcher();
}

void Control::setTouched(bool touched)
{
    if (m_touched == touched)
        return;
    m_touched = touched;
    stateChanged();
}

void Control::cancelPress()
{
    m_touch = nullptr;
    m_lifted = false;
    setTouched(false);
}

void Control::takePress(Touch* touch)
{
    if (touch == m_touch || !m_enabled || !TouchDispatcher::get().claim(touch, this))
        return;
    m_touch = touch;
    setTouched(isTouchInside(touch));
}

bool Control::isTouchInside(Touch* touch) const
{
    return isOn(this, getContentSize(), touch->getLocation());
}

void Control::setVisible(bool visible)
{
    Layer::setVisible(visible);
    if (!visible)
        cancelPress();
}

void Control::setTouchEnabled(bool on)
{
    Layer::setTouchEnabled(on);
    if (!on)
        cancelPress();
}

void Control::registerWithTouchDispatcher()
{
    TouchDispatcher::get().add(this, getTouchPriority(), m_swallow);
}

bool Control::ccTouchBegan(Touch* touch)
{
    if (!m_enabled || !hasAllowTouchParents() || !isTouchInside(touch))
        return false;
    if (m_touch)
        return true; // ignores further fingers
    m_touch = touch;
    setTouched(true);
    sendEvents(kTouchDown);
    return true;
}

void Control::ccTouchMoved(Touch* touch)
{
    if (touch != m_touch)
        return;
    if (hasVisibleParents())
        setTouched(isTouchInside(touch));
    else
        cancelPress();
}

void Control::touchLifted(Touch* touch)
{
    if (touch != m_touch || m_lifted)
        return;
    m_lifted = true;
    m_liftedInside = isTouchInside(touch);
    setTouched(false);
}

void Control::ccTouchEnded(Touch* touch)
{
    touchLifted(touch);
    if (touch != m_touch)
        return;
    cancelPress();
    if (!hasVisibleParents())
        return;
    // Between the lifting of the finger and this call, another handler may have disabled touches for this control.
    const bool isInside = m_liftedInside && hasAllowTouchParents();
    sendEvents(isInside ? kTouchUpInside : kTouchUpOutside);
}

void Control::ccTouchCancelled(Touch* touch)
{
    if (touch != m_touch)
        return;
    cancelPress();
    sendEvents(kTouchUpOutside);
}

void Control::touchTaken(Touch* touch)
{
    if (touch == m_touch)
        cancelPress();
}

void Control::onExit()
{
    Layer::onExit();
    cancelPress();
}

}

#pragma once

#include "engine/base/callback.h"
#include "engine/node/layer.h"

#include <vector>

namespace engine {

// Events of controls, as bits.
inline constexpr int kTouchDown = 1;
inline constexpr int kTouchUpInside = 32;
inline constexpr int kTouchUpOutside = 64; // also when the system cancels the touch

enum ControlState { kNormal = 1, kHighlighted = 2, kDisabled = 4, kSelected = 8 };

// A layer that turns touches into events. It's placed by its anchor, and follows one finger.
class Control : public Layer {
public:
    Control();
    bool init() override;

    // All handlers of an event run, in the order added. The same callback is kept once per event.
    void addTarget(const Callback<void(Object*, int)>& callback, int events);
    void removeTarget(const Callback<void(Object*, int)>& callback, int events); // only for these events
    void removeTargets(Object* object);
    void removeAllTargets();
    void sendEvents(int events);

    virtual void setEnabled(bool enabled); // false: disabled look, no touch
    bool isEnabled() const { return m_enabled; }
    virtual void setSelected(bool selected);
    bool isSelected() const { return m_selected; }
    // A highlight set here stays until it's changed here; that of a touch is separate. Setting false while the finger
    // is down cancels the press.
    virtual void setHighlighted(bool highlighted);
    bool isHighlighted() const { return m_highlighted || m_touched; }
    int getState() const;
    void setSwallow(bool swallow); // false: what lies behind gets the touch too
    bool isSwallow() const { return m_swallow; }

    void cancelPress(); // neither kTouchUpInside nor kTouchUpOutside follows
    bool isPressed() const { return m_touch; }
    Touch* getTouch() const { return m_touch; } // the one that presses it
    void takePress(Touch* touch); // takes over a press from the button that this one replaces; no event
    virtual bool isTouchInside(Touch* touch) const;

    void setVisible(bool visible) override;
    void setTouchEnabled(bool on) override; // false: no touch, same look
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;
    void touchLifted(Touch* touch) override;
    void touchTaken(Touch* touch) override;
    void onExit() override;

protected:
    virtual void stateChanged() { }

private:
    struct Target {
        Callback<void(Object*, int)> callback;
        int event;
        bool operator==(const Target&) const = default;
    };
    void setTouched(bool touched);

    std::vector<Target> m_targets;
    Ref<Touch> m_touch;
    bool m_enabled = true;
    bool m_selected = false;
    bool m_highlighted = false; // by code
    bool m_touched = false; // by a finger
    bool m_lifted = false; // the finger has lifted, its event is still to come
    bool m_liftedInside = false;
    bool m_swallow = true;
};

}

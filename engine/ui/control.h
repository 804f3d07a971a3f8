#pragma once

#include "engine/base/callback.h"
#include "engine/node/layer.h"

#include <vector>

namespace engine {

// Events of controls, as bits.
inline constexpr int kTouchDown = 1;
inline constexpr int kTouchUpInside = 32;
inline constexpr int kTouchUpOutside = 64; // also sent when the system cancels the touch

enum ControlState { kNormal = 1, kHighlighted = 2, kDisabled = 4, kSelected = 8 };

// A layer that turns touches into events. Unlike other layers, it's positioned by its anchor. It follows only one
// finger at a time.
class Control : public Layer {
public:
    Control();
    bool init() override;

    // All handlers of an event run, in the order in which they were added. Adding the same callback twice has no
    // effect.
    void addTarget(const Callback<void(Object*, int)>& callback, int events);
    // Removes the callback for these events. For all other events, the callback stays.
    void removeTarget(const Callback<void(Object*, int)>& callback, int events);
    void removeTargets(Object* object);
    void removeAllTargets();
    void sendEvents(int events);

    virtual void setEnabled(bool enabled); // false: looks disabled and takes no touches
    bool isEnabled() const { return m_enabled; }
    virtual void setSelected(bool selected);
    bool isSelected() const { return m_selected; }
    // A highlight that was set with this function stays until `setHighlighted(false)`, whatever touches do in between.
    // `setHighlighted(false)` also cancels a press in progress.
    virtual void setHighlighted(bool highlighted);
    bool isHighlighted() const { return m_highlighted || m_touched; }
    int getState() const;
    void setSwallow(bool swallow); // false: nodes behind the control get its touches, too
    bool isSwallow() const { return m_swallow; }

    void cancelPress(); // ends the press without kTouchUpInside or kTouchUpOutside
    bool isPressed() const { return m_touch; }
    Touch* getTouch() const { return m_touch; } // the touch that presses this control, or null
    void takePress(Touch* touch); // continues the press of a button that this one replaces; sends no event
    virtual bool isTouchInside(Touch* touch) const;

    void setVisible(bool visible) override;
    void setTouchEnabled(bool on) override; // false: takes no touches, but looks the same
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
    bool m_highlighted = false; // set by `setHighlighted`
    bool m_touched = false; // a finger is on it
    bool m_lifted = false; // the finger has lifted, but the event hasn't been sent yet
    bool m_liftedInside = false;
    bool m_swallow = true;
};

}

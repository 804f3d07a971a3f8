#pragma once

#include "engine/text/label.h"

class ILabelTimerListener : public engine::Delegate {
public:
    virtual void onTimeOver(int tag) = 0; // `tag` is the tag of the label
};

enum LABLE_TIMER_TYPE { kTimerClock, kTimerWords, kTimerSeconds }; // shown as 01:30:05, 01h30min05s or 5405s

// A countdown in seconds. The listener is notified one second after the label first shows zero.
class ZQLabelTimer : public engine::Label {
public:
    static ZQLabelTimer* create() { return engine::make<ZQLabelTimer>(); }

    // The call is ignored if `seconds` differs from the time left by at most one. 0 ends the countdown at the next
    // tick.
    void setCountDown(int seconds);
    int getCountDown() const { return m_left; }
    void setType(LABLE_TIMER_TYPE type) { m_type = type; }
    void setListener(ILabelTimerListener* listener) { m_listener = listener; }
    void setLabel(int hours, int minutes, int seconds);

private:
    void updateLabel(float waited);
    void show() { setLabel(m_left / 3600, m_left % 3600 / 60, m_left % 60); }

    int m_left = 0;
    double m_lastTick = 0; // time of the last tick by the device's clock, in seconds
    float m_late = 0; // seconds that have passed but haven't been counted yet
    LABLE_TIMER_TYPE m_type = kTimerClock;
    engine::WeakRef<ILabelTimerListener> m_listener;
};

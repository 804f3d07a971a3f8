#pragma once

#include "engine/text/label.h"

class ILabelTimerListener : public engine::Delegate {
public:
    virtual void onTimeOver(int tag) = 0; // `tag` is the label's
};

enum LABLE_TIMER_TYPE { kTimerClock, kTimerWords, kTimerSeconds }; // 01:30:05, 01h30min05s, 5405s

// Counts the seconds down. The listener is notified a second after the label first shows zero.
class ZQLabelTimer : public engine::Label {
public:
    static ZQLabelTimer* create() { return engine::make<ZQLabelTimer>(); }

    void setCountDown(int seconds); // ignored if the time left differs by at most a second; 0 ends within a second
    int getCountDown() const { return m_left; }
    void setType(LABLE_TIMER_TYPE type) { m_type = type; }
    void setListener(ILabelTimerListener* listener) { m_listener = listener; }
    void setLabel(int hours, int minutes, int seconds);

private:
    void updateLabel(float waited);
    void show() { setLabel(m_left / 3600, m_left % 3600 / 60, m_left % 60); }

    int m_left = 0;
    double m_lastTick = 0; // by the device's clock
    float m_late = 0; // seconds that have passed and aren't counted yet
    LABLE_TIMER_TYPE m_type = kTimerClock;
    engine::WeakRef<ILabelTimerListener> m_listener;
};

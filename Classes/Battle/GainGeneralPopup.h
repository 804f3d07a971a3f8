#pragma once

#include "Framework/Screen.h"

class MGainGeneralObserver : public engine::Delegate {
public:
    virtual void OnCloseGainGeneralPopup(unsigned value) = 0;
};

// The card of one of the generals who join in the first hour. GeneralManager::SetGainGeneralID says which: 0 is the
// very first, after which the guide continues. After a second and a half any touch closes it.
class GainGeneralPopup : public Screen {
public:
    bool init() override; // false for a value without a card
    void setObserver(MGainGeneralObserver* observer) { m_observer = observer; }

    void onEnter() override;
    void update(float dt) override;
    bool ccTouchBegan(engine::Touch* touch) override;
    void keyBackClicked() override; // closes it like a touch, since the guide or a battle waits for that

private:
    void dismiss();

    engine::WeakRef<MGainGeneralObserver> m_observer;
    unsigned m_value = 0;
    float m_lockTime = 1.5f;
};

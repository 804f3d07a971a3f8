#pragma once

#include "Framework/Screen.h"

class MGainGeneralObserver : public engine::Delegate {
public:
    virtual void OnCloseGainGeneralPopup(unsigned value) = 0;
};

// Shows the card of a general who joins the player in the first hour of play. GeneralManager::SetGainGeneralID selects
// the general. Closing the popup of general 0, who joins first, also continues the guide. Any touch closes the popup,
// but not in the first 1.5 seconds.
class GainGeneralPopup : public Screen {
public:
    bool init() override; // false if the selected general has no card
    void setObserver(MGainGeneralObserver* observer) { m_observer = observer; }

    void onEnter() override;
    void update(float dt) override;
    bool ccTouchBegan(engine::Touch* touch) override;
    // The back key does the same as a touch: it closes the popup and lets the guide or the battle continue.
    void keyBackClicked() override;

private:
    void dismiss();

    engine::WeakRef<MGainGeneralObserver> m_observer;
    unsigned m_value = 0;
    float m_lockTime = 1.5f;
};

#pragma once

#include "Framework/Screen.h"

// The reticle with which the player aims: four pointers around a centre.
class Aim : public engine::Node {
public:
    bool init() override; // the sprite sheet of the stories must be loaded, because it contains the pointers' picture
    void setArrowDis(float distance);

private:
    std::vector<engine::Ref<engine::Node>> m_pointers;
};

// An exercise in aiming. Swipes push a pulsing reticle around, and lifting the finger shoots. It has no score. It also
// has no view id, because no general offers it yet.
class KasmiArrow : public Screen {
public:
    bool init() override;
    void onEnter() override;
    void update(float seconds) override;

    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchMoved(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;
    void ccTouchCancelled(engine::Touch* touch) override { ccTouchEnded(touch); }

    const Aim& aim() const { return *m_aim; }

private:
    void getReady(float = 0);

    LoadedSheets m_sheet { "publish/story/story0.plist" };
    engine::Ref<Aim> m_aim;
    engine::Point m_touchPoint, m_velocity; // the velocity is in points per frame
    float m_pulseClock = 0;
    bool m_isAiming = false;
};

#pragma once

#include "Extensions/ZQPlistManager.h"
#include "Framework/SceneOwner.h"
#include "Framework/ZQScene.h"

// The player at a glance, along the upper edge of the game scene: picture, name, level, riches, energy and spirit. It
// follows the server's updates at all times, even while the scene hides it.
class TopBar : public SceneOwner<SceneBar> {
public:
    static TopBar* create() { return engine::make<TopBar>(); }
    ~TopBar() override;
    bool init() override;

    void showPlayerData();

    int HandelDataReceive(unsigned command) override;
    void onEnter() override;

private:
    struct Gauge;

    void showName();
    void showGauge(const Gauge& gauge);
    void showAvatar();
    void showMembership();

    LoadedSheets m_sheets { "publish/Common/UI/vip.plist" };
};

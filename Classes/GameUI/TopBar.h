#pragma once

#include "Extensions/ZQPlistManager.h"
#include "Framework/SceneOwner.h"
#include "Framework/ZQScene.h"

// The bar along the upper edge of the game scene. It shows the player's picture, name, level, money, energy and spirit.
// It keeps following the server's updates while it's hidden.
class TopBar : public SceneOwner<SceneBar> {
public:
    static TopBar* create() { return engine::make<TopBar>(); }
    bool init() override;

    void showPlayerData();
    void onEnter() override;

private:
    struct Gauge;

    void showName();
    void showGauge(const Gauge& gauge);
    void showAvatar();
    void showMembership();

    LoadedSheets m_sheets { "publish/Common/UI/vip.plist" };
};

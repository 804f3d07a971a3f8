#pragma once

#include "Framework/Screen.h"
#include "GameUI/common/TouchLayer.h"
#include "GameUI/pve/PveMapView.h"
#include "ModelManager/campaign/PveManager.h"

// The campaign's current map, with its name and the ways to its neighbours: arrows and swipes. Clouds close over one
// map and open on the next.
class PVEMapScene : public Screen, public PveMapListener, public PveMapViewDelegate, public TouchLayerDelegate {
public:
    bool init() override;
    void refresh() override { reloadMapPageView(); }
    void onEnter() override;
    void onForGround() override;
    engine::Point getTickerPosition() const override;

    void notifySyncData() override;
    void notifyNewMapFinish() override;
    void setPveMapViewAllowTouch(bool allow) override { m_path->setAllowTouch(allow); }

    void onStageBtn(int stage) override;
    void onStageGiftBtn(int stage) override;
    void onTouchLeft() override;
    void onTouchRight() override;

private:
    void reloadMapPageView();
    void showTitle(const ZQMapInfo& map);
    void showArrows();
    void celebrateChapter();

    void onLeft();
    void onRight();
    void closeClouds();
    void openClouds();

    PveMapView* m_path = nullptr; // descendants, all
    ZQCCBNode *m_closing = nullptr, *m_opening = nullptr;
    bool m_tellingStory = false; // of the first visit; the path and the guide wait for its end
    bool m_guideWaits = false;
};

engine::Point tickerBelowTopBar(); // for the screens that lie over a map

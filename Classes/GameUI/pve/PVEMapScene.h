#pragma once

#include "Framework/Screen.h"
#include "GameUI/common/TouchLayer.h"
#include "GameUI/pve/PveMapView.h"
#include "ModelManager/campaign/PveManager.h"

// The campaign's current map, with its name. Arrows and swipes lead to the maps before and after it. Clouds cover the
// old map and uncover the new one.
class PVEMapScene : public Screen, public PveMapListener, public PveMapViewDelegate, public TouchLayerDelegate {
public:
    bool init() override;
    void refresh() override;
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

    PveMapView* m_path = nullptr; // a descendant of this node
    ZQCCBNode *m_closing = nullptr, *m_opening = nullptr; // the clouds, also descendants of this node
    bool m_tellingStory = false; // the story of the first visit is running; the path and the guide wait for its end
    bool m_guideWaits = false;
};

engine::Point tickerBelowTopBar(); // the position of the ticker on screens that show a map

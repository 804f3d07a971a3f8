#pragma once

#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQPlistManager.h"

#include <deque>

struct ZQMapInfo;
struct ZQStageInfo;

class PveMapViewDelegate : public engine::Delegate {
public:
    virtual void onStageBtn(int stage) = 0;
    // The player has tapped the map's chest, and may open it now. The chest counts as the last stage of the map.
    virtual void onStageGiftBtn(int stage) = 0;
};

// A map with the player's progress. Each stage that the player has reached has a marker with stars. Dots connect the
// stages. Progress since the last visit is animated: stars flash, the dots continue, and the next marker appears. After
// that the next stage's details open, if this was requested.
class PveMapView : public engine::Node {
public:
    void setDelegate(PveMapViewDelegate* delegate) { m_delegate = delegate; }
    void reloadMapCCB(const std::string& path); // shows an empty map; setMapInfo adds the player's progress
    void setMapInfo(ZQMapInfo& map); // shows the player's progress; call this once after reloadMapCCB

    void onExit() override;

private:
    ZQCCBNode* addMarker(const std::string& point, const Handler::OnPress& action);
    void showChest(const ZQMapInfo& map);
    void onClickGiftBtn();
    void showStageAnim(ZQCCBNode& marker);

    void showStars(ZQCCBNode& marker, int stars, bool animated);
    void updateStarAnim(float);

    void showPath(int reached, bool animated);
    void addDot(engine::Point position);
    void updateAnim(float);
    void onProgressShown();

    LoadedSheets m_sheets { "publish/Home/UI/pve_tuitu.plist" };
    engine::WeakRef<PveMapViewDelegate> m_delegate;

    // State of the current map. All these nodes are descendants of the PveMapView.
    struct Shown {
        ZQCCBNode* ground = nullptr;
        std::vector<ZQCCBNode*> markers;
        ZQCCBNode* chest = nullptr;
        ZQCCBNode* newlyOpened = nullptr; // the next stage's marker, hidden until the dotted path has grown to it
        bool hasProgress = false, hasGlow = false;
        int chapter = 0, map = 0;
        std::deque<ZQCCBNode*> pendingStars;
        std::deque<engine::Point> pendingDots;
    } m;
};

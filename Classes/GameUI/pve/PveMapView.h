#pragma once

#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQPlistManager.h"

#include <deque>

struct ZQMapInfo;
struct ZQStageInfo;

class PveMapViewDelegate : public engine::Delegate {
public:
    virtual void onStageBtn(int stage) = 0;
    virtual void onStageGiftBtn(int stage) = 0; // called only when the chest is full
};

// One map with the player's way over it: a marker with its stars on each stage that is reached, dots between them, and
// the chest. Changes since it was last shown are animated: stars flash, the dots walk on, the next marker springs up.
// Then the next stage's detail opens, if that was requested.
class PveMapView : public engine::Node {
public:
    void setDelegate(PveMapViewDelegate* delegate) { m_delegate = delegate; }
    void reloadMapCCB(const std::string& path); // the bare map
    void setMapInfo(ZQMapInfo& map); // call it once after that; enables touches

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

    // What belongs to the map that is shown. The nodes are descendants.
    struct Shown {
        ZQCCBNode* ground = nullptr;
        std::vector<ZQCCBNode*> markers;
        ZQCCBNode* chest = nullptr;
        ZQCCBNode* newlyOpened = nullptr; // hidden until the dots have come to it
        bool hasProgress = false, hasGlow = false;
        int chapter = 0, map = 0;
        std::deque<ZQCCBNode*> pendingStars;
        std::deque<engine::Point> pendingDots;
    } m;
};

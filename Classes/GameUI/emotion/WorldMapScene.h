#pragma once

#include "engine/ui/scroll_view.h"
#include "Framework/Screen.h"

class EmotionGeneralPanel;

// The entrance to the affection screens: a valley that scrolls sideways, with a house for each place and marks for what
// waits there.
class WorldMapScene : public Screen, public engine::ScrollViewDelegate {
public:
    bool init() override;
    void refresh() override;
    void onEnter() override;
    void onForGround() override { tellGuide(); }
    void scrollViewDidScroll(engine::ScrollView* view) override;

private:
    void buildMap();
    void reloadMapNode();
    void onClickSceneBtn(int index);
    void onClickRight();
    void onRightAniOver(float) { m_scrolling = false; }

    LoadedSheets m_sheets { "publish/Common/map/map01.plist" };
    std::vector<ZQCCBNode*> m_houses; // on the map, in the order of the table
    EmotionGeneralPanel* m_panel = nullptr; // in the scene file
    bool m_scrolling = false;
};

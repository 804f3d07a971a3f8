#pragma once

#include "engine/ui/scroll_view.h"
#include "Framework/Screen.h"

class EmotionGeneralPanel;

// The world map. The player scrolls sideways through a valley with a house for each place. Marks on the houses show
// what there is to do.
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
    std::vector<ZQCCBNode*> m_houses; // one for each place, in the order of the table of places
    EmotionGeneralPanel* m_panel = nullptr; // a descendant of this node
    bool m_scrolling = false;
};

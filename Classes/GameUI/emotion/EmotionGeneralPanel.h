#pragma once

#include "Extensions/ZQPlistManager.h"
#include "Framework/SceneOwner.h"

// A drawer at the left edge of the world map and of each place: all generals whom the player can court, each with a
// button that leads straight there.
class EmotionGeneralPanel : public SceneOwner<engine::Node> {
public:
    bool init() override;
    void onEnter() override;

    bool pauseInteract() const { return m_shown || m_moving; } // what lies beneath takes no taps meanwhile
    void hidePanel(); // at once

private:
    void reloadAdmireList();
    void setShown(bool shown);
    void onClickShowFriendBtn();
    void onClickNewGeneral();
    void onAniOver(ZQCCBNode*, const std::string&) { m_moving = false; }

    LoadedSheets m_sheets { "publish/Common/map/map01.plist", "publish/Common/map/map03.plist" };
    std::vector<int> m_generals; // from the list's lower end
    bool m_shown = false, m_moving = false;
    bool m_outdated = false; // a sync has come while it was closed
};

#pragma once

#include "Extensions/ZQPlistManager.h"
#include "Framework/SceneOwner.h"

// A panel that slides in from the left edge of the world map and its places. It lists all generals whom the player can
// meet, each with a button that goes there.
class EmotionGeneralPanel : public SceneOwner<engine::Node> {
public:
    bool init() override;
    void onEnter() override;

    bool pauseInteract() const { return m_shown || m_moving; } // while true, the screen below must ignore taps
    void hidePanel(); // without an animation

private:
    void reloadAdmireList();
    void setShown(bool shown);
    void onClickShowFriendBtn();
    void onClickNewGeneral();
    void onAniOver(ZQCCBNode*, const std::string&) { m_moving = false; }

    LoadedSheets m_sheets { "publish/Common/map/map01.plist", "publish/Common/map/map03.plist" };
    std::vector<int> m_generals; // ids of the generals in the list, from bottom to top
    bool m_shown = false, m_moving = false;
    bool m_outdated = false; // the server has sent an update while the panel was closed
};

#pragma once

#include "GameUI/emotion/MeetingPopup.h"

// The places to which the player can invite the current general, with the results of earlier dates there.
class EngageListScene : public MeetingPopup {
public:
    bool init() override;
    void refresh() override;

private:
    // Pictures of the campaign's maps, which the rows show.
    LoadedSheets m_sheets { "publish/Common/UI/pl0.plist", "publish/Common/UI/pl1.plist",
        "publish/Common/map/map03.plist" };
    std::vector<int> m_places;
    bool m_anyNew = false; // whether the list has a place where the player and the general have never been together
};

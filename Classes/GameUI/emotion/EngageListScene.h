#pragma once

#include "GameUI/emotion/MeetingPopup.h"

// The places to which the current general can be asked out, and how earlier dates there were liked.
class EngageListScene : public MeetingPopup {
public:
    bool init() override;
    void refresh() override;

private:
    // The rows show the strips of the campaign's maps.
    LoadedSheets m_sheets { "publish/Common/UI/pl0.plist", "publish/Common/UI/pl1.plist",
        "publish/Common/map/map03.plist" };
    std::vector<int> m_places;
    bool m_anyNew = false; // whether the player and the general have never been to one of the places shown
};

#pragma once

#include "Framework/Screen.h"
#include "ModelManager/affection/AffectionViews.h"

#include <optional>

class EmotionGeneralPanel;
class ZQChooser;
namespace worldmap {
class scenariodata;
}

// A place on the world map, with the generals who live there and things to pick up. A meeting with a general
// (EmotionEntryScene) opens on top of it. If the player has arranged a date at this place, the date begins when the
// player enters the place.
class EmotionScene : public Screen, public PlaceView {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void onEnterScenario() override;
    void showList() override;
    void delayShowDateStory() override;
    void onListIn(); // called when a meeting has ended

    // These functions are implemented in ScenarioDrops.cpp.
    void removeDrop(int drop) override;
    void removeFriendDrop(int drop) override;
    void showFriendDropFetchTip(uint64_t friendGuid, const std::string& message) override;

private:
    struct Date {
        int stage, general, place;
    };
    struct Drop {
        int id;
        uint64_t friendGuid; // the friend who has left the drop here; 0 for the player's own drops
        engine::WeakRef<engine::Node> node;
    };

    static const worldmap::scenariodata* placeState(); // the current place's state, or null
    void setUpPages();
    void onBackInGame();
    void reloadVisitData();
    void showResidents();
    bool askToBeginDate();
    void onVisitGeneral(int general, bool slide);

    void setUpVisitors();
    void reloadDrops();
    void reloadFriendVisitData();
    void lay(std::vector<Drop>& list, Drop drop, int percentX, int percentY);
    void onClickDownVisitorTipBtn();

    LoadedSheets m_sheets { "publish/Common/map/map01.plist" };
    EmotionGeneralPanel* m_panel = nullptr; // a descendant of this node
    engine::WeakRef<ZQChooser> m_dots;
    std::vector<int> m_residents; // ids of the generals who live here; those who are away now come last
    std::optional<Date> m_date;
    std::vector<Drop> m_drops, m_friendDrops;
};

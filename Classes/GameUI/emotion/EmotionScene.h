#pragma once

#include "Framework/Screen.h"
#include "ModelManager/affection/AffectionViews.h"

#include <optional>

class EmotionGeneralPanel;
class ZQChooser;
namespace worldmap {
class scenariodata;
}

// One place of the world map: the generals who live there, and things to pick up. A meeting with one of them
// (EmotionEntryScene) is laid over it. An agreed date begins by itself when the player comes to its place.
class EmotionScene : public Screen, public PlaceView {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void onEnterScenario() override;
    void showList() override;
    void delayShowDateStory() override;
    void onListIn(); // called when the meeting is over

    // ScenarioDrops.cpp
    void removeDrop(int drop) override;
    void removeFriendDrop(int drop) override;
    void showFriendDropFetchTip(uint64_t friendGuid, const std::string& message) override;

private:
    struct Date {
        int stage, general, place;
    };
    struct Drop {
        int id;
        uint64_t friendGuid; // 0: the player's own
        engine::WeakRef<engine::Node> node;
    };

    static const worldmap::scenariodata* placeState(); // or null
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
    EmotionGeneralPanel* m_panel = nullptr; // in the scene file
    engine::WeakRef<ZQChooser> m_dots;
    std::vector<int> m_residents; // those who are there come first
    std::optional<Date> m_date;
    std::vector<Drop> m_drops, m_friendDrops;
    uint64_t m_askedFriend = 0; // whose drop was tapped last: the drops of two friends may share an id
};

#pragma once

#include "Framework/Screen.h"
#include "ModelManager/adventures/VuzudIVArevovu.h"

#include <optional>

// The panel that a hub screen shows for an adventure or an activity. It has 640 x 712 points, and no view id. A new
// panel is created whenever the player chooses an icon or the hub opens again. So a panel's state must be stored in a
// manager. Dialogs that the panel has opened close with it.
class HubPanel : public Screen {
public:
    HubPanel() { m_music = "zhujiemian"; }
    void onEnter() override; // also starts the panel's music, which replaces the music of a battle
    bool loadScene(const std::string& path); // puts the centre of the scene file at this node's origin
    virtual void SelectCallBackFunc() { } // called once after `onEnter`, for a first request to the server
};

// A screen with a row of icons and the panel of the selected one. The hubs of the adventures and the activities derive
// from this.
class Hub : public Screen, public HubView {
public:
    bool init() override;
    void setSelectIndex(int index) override;

protected:
    using Entry = activity::activityinfo;
    virtual int iconCount() const = 0;
    virtual const Entry* entryAt(int index) const = 0; // null leaves the place empty
    virtual int chosen() const = 0; // the index of the entry whose panel is shown
    virtual void choose(int index) = 0; // called when an icon was tapped
    virtual HubBadge badgeOf(const Entry& entry) const = 0;
    virtual void showPanel(const Entry& entry) = 0;
    virtual void showCover(const Entry& entry) = 0; // called if the player's level is too low for the entry

    void addPanel(engine::Node* panel, std::optional<engine::Point> place); // centres the panel if there's no `place`
    // Adds a cover that says at which level the entry opens. Returns null if the file is missing.
    ZQCCBNode* addCover(const std::string& file, const Entry& entry);
    void refreshIcons();

    static constexpr const char* kList = "yl_view_list";

private:
    void fillIcon(SceneCell& icon, int index) const;
    void light(int index);

    int m_lit = -1; // the highlighted icon, which may be an empty place that the player has tapped
    bool m_isCovered = false; // whether a cover is shown instead of the panel
};

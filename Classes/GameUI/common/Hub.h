#pragma once

#include "Framework/Screen.h"
#include "ModelManager/adventures/VuzudIVArevovu.h"

#include <optional>

// What an adventure or an activity shows in its hub: a screen of 640 x 712 without a view id. It's created each time
// that it's chosen or the hub comes back, and continues from its manager's state. Its dialogs close with it.
class HubPanel : public Screen {
public:
    HubPanel() { m_music = "zhujiemian"; }
    void onEnter() override; // starts the panel's music, since nothing else ends a battle's
    bool loadScene(const std::string& path); // with the file's middle on this node's origin
    virtual void SelectCallBackFunc() { } // called once, after `onEnter`: the place for an initial request
};

// A row of icons, and below it the panel of the chosen one. Both hubs derive from this; they differ in what they list.
class Hub : public Screen, public HubView {
public:
    bool init() override;
    void setSelectIndex(int index) override;

protected:
    using Entry = activity::activityinfo;
    virtual int iconCount() const = 0;
    virtual const Entry* entryAt(int index) const = 0; // null: an empty place
    virtual void choose(int index) = 0; // an icon was tapped
    virtual HubBadge badgeOf(const Entry& entry) const = 0;
    virtual void showPanel(const Entry& entry) = 0;
    virtual void showCover(const Entry& entry) = 0; // while the player's level is too low

    void addPanel(engine::Node* panel, std::optional<engine::Point> place); // no place: in the middle
    // Adds a cover that says from which level on the entry is open. Returns null if the file is missing.
    ZQCCBNode* addCover(const std::string& file, const Entry& entry);
    void refreshIcons();

    static constexpr const char* kList = "yl_view_list";

private:
    void fillIcon(SceneCell& icon, int index) const;
    void light(int index);

    int m_lit = -1;
};

#pragma once

#include "Framework/SceneOwner.h"

// The tabs of a screen. With kRoundChoice the tabs look like round option buttons, for example to choose how a list is
// sorted. The selected tab is highlighted and in front of the others, and only its page is visible. A TabStrip is a
// member of its screen:
//
//     m_tabs.setUp(*this, { { "first_tab", kTextEquipment }, { "second_tab", kTextItems } }, &BagView::onTab);
//     m_tabs.select(bag()->tab());
class TabStrip {
public:
    struct Tab {
        std::string holder;
        DisplayText caption = "";
        std::string page = {}; // a member of the scene file, visible only while this tab is selected
        std::function<bool()> mayOpen = {}; // if it returns false, the old tab stays selected
        // Name of the tab's button in the screen's own file. If empty, a new button is placed in `holder`.
        std::string button = {};
        int events = engine::kTouchUpInside;
    };

    TabStrip() = default;
    TabStrip(const TabStrip&) = delete;
    TabStrip& operator=(const TabStrip&) = delete;

    // Selects the first tab. `opened` is called with the tab's index at each tap, even on the selected tab.
    void setUp(
        SceneOwnerBase& owner, std::vector<Tab> tabs, const UiAction<int>& opened, const ButtonFile& file = kTab);

    void open(int index); // does the same as a tap
    void select(int index); // only shows the tab as selected, without running the action
    int selected() const { return m_selected; }
    ZQCCBNode& fileOf(int index) const { return *m_files.at(size_t(index)); } // the tab's scene file
    // Shows a number on a tab of the kind kCountingTab: nothing for 0, and "N" for more than `most`.
    void showCount(int index, int count, int most = 9) const;

private:
    SceneOwnerBase* m_owner = nullptr;
    std::vector<Tab> m_tabs;
    std::vector<engine::Ref<ZQCCBNode>> m_files; // the scene files that contain the buttons
    engine::Callback<void(int)> m_opened;
    int m_selected = 0;
};

// A screen with a tab that links lead to. They also work while the screen is open with another tab.
class TabbedScreen {
public:
    virtual void openTab(int tab) = 0;

protected:
    ~TabbedScreen() = default;
};

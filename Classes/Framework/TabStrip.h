#pragma once

#include "Framework/SceneOwner.h"

// A choice of one among several: a screen's tabs, or with kRoundChoice its ways to sort or filter. The chosen one is
// highlighted, lies in front of the others, and only its page is shown. A member of its screen:
//
//     m_tabs.setUp(*this, { { "first_tab", kTextEquipment }, { "second_tab", kTextItems } }, &BagView::onTab);
//     m_tabs.select(bag()->tab());
class TabStrip {
public:
    struct Tab {
        std::string holder;
        DisplayText caption = "";
        std::string page = {}; // a member that is shown with this tab only
        std::function<bool()> mayOpen = {}; // false: the old tab stays selected
        std::string button = {}; // for a tab that the screen's own file contains: nothing is placed then
        int events = engine::kTouchUpInside;
    };

    TabStrip() = default;
    TabStrip(const TabStrip&) = delete;
    TabStrip& operator=(const TabStrip&) = delete;

    // The first tab is selected. The action may take the tab's index; it also runs for a tap on the selected tab.
    void setUp(
        SceneOwnerBase& owner, std::vector<Tab> tabs, const UiAction<int>& opened, const ButtonFile& file = kTab);

    void open(int index); // as if it was tapped
    void select(int index); // only shows the tab as selected, without running the action
    int selected() const { return m_selected; }
    ZQCCBNode& fileOf(int index) const { return *m_files.at(size_t(index)); } // for its badge
    void showCount(int index, int count, int most = 9) const; // on a kCountingTab: nothing for 0, "N" for too many

private:
    SceneOwnerBase* m_owner = nullptr;
    std::vector<Tab> m_tabs;
    std::vector<engine::Ref<ZQCCBNode>> m_files; // the files with their buttons
    engine::Callback<void(int)> m_opened;
    int m_selected = 0;
};

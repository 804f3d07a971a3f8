#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"

namespace title {
class titledata;
class titleinfo;
}

// All titles, in two tabs and four to a row. A panel above the list describes the title that was tapped last, or at
// first the one that the player wears. The TitleManager stores which title was tapped.
class CharacterTitle_ListView : public Screen {
public:
    bool init() override;
    void refresh() override;
    void onEnter() override;

private:
    const std::vector<title::titledata>& titlesOfTab() const;
    void showRow(SceneCell& row, int index);
    void showIcon(ZQCCBNode& icon, const title::titledata& title);
    void showPanel();
    void showFacts(const title::titledata& title, const title::titleinfo& row);
    void showDescription(const std::string& markup, int fontSize, const char* place);

    TabStrip m_tabs;
};

#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"

#include <optional>

// The album: the series of generals, each with how far the player has come. A row opens its page.
class CardCollect_SeriesView : public Screen {
public:
    static constexpr int kCategory = 0; // the only one that has a tab

    bool init() override;
    void refresh() override;
    void onForGround() override;

private:
    void onSeries(int position);

    TabStrip m_tabs;
    std::optional<int> m_opened; // the row whose page is open; centred when that closes
};

#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"

#include <optional>

// The album of cards. It lists the series of generals and how many cards of each the player has. A tap on a series
// opens it.
class CardCollect_SeriesView : public Screen {
public:
    static constexpr int kCategory = 0; // the only category that has a tab

    bool init() override;
    void refresh() override;
    void onForGround() override;

private:
    void onSeries(int position);

    TabStrip m_tabs;
    std::optional<int> m_opened; // the row of the series that is open; the list scrolls to it when the series is closed
};

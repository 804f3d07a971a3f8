#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"

// One of the album's series, which are sets of cards that belong together. The cards are sorted by class and the
// missing ones are grey. The page also shows the next reward for collecting the series.
class CardCollect_DetailView : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    static constexpr int kCardsInRow = 5;

    void gatherCards();
    void fillRow(SceneCell& cell, int row) const;
    int classOfRow(int row) const; // -1 if the table doesn't contain the first general of the row
    // Returns the class whose cards begin with this row, or -1 if the row continues the class above.
    int isNewSection(int row) const;
    void onGainRewardRequest();

    TabStrip m_tabs;
    int m_series = 0; // id of the series; 0 if there's none
    // The cards, kCardsInRow for each row of the page. Rows with fewer cards are filled up with Album::kEmptyCell.
    std::vector<int> m_cards;
};

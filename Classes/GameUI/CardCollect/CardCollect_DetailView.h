#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"

// A page of the album: all cards of a series by their classes, grey while they're missing, and its next award.
class CardCollect_DetailView : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    static constexpr int kCardsInRow = 5;

    void gatherCards();
    void fillRow(SceneCell& cell, int row) const;
    int classOfRow(int row) const; // -1: the table lacks its first general
    int isNewSection(int row) const; // the class that begins with this row, or -1
    void onGainRewardRequest();

    TabStrip m_tabs;
    int m_series = 0; // 0: none
    std::vector<int> m_cards; // whole rows of cards, from CardCollectManager::getCardItemsIdArrayByQuality
};

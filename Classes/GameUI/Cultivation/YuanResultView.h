#pragma once

#include "GameUI/Cultivation/CultivationView.h"

// The result of adding a fate: the fate's flower between the two cards, the server's message, the stars, and a button
// to try again.
class YuanResultView : public CultivationView {
public:
    bool init() override;

private:
    void showGeneral(int side, int id); // side 0 is the left
    void showChosenCard();
    void showStars(int count);
    void onClickRedoBtn();
};

// The frame name for a picture of the fate in slot 0 to 2. `which` is "" for its symbol or "_hua" for its flower.
std::string fateFrame(int slot, const char* which);

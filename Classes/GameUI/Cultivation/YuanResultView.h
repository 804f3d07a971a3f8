#pragma once

#include "GameUI/Cultivation/CultivationView.h"

// A fate is tied: its flower between the two cards, the server's words and stars, and the offer to try again.
class YuanResultView : public CultivationView {
public:
    bool init() override;

private:
    void showGeneral(int side, int id); // 0: the left
    void showChosenCard();
    void showStars(int count);
    void onClickRedoBtn();
};

// A picture of the fate in slot 0 to 2, for setSpriteFrame: "" is its sign, "_hua" its flower.
std::string fateFrame(int slot, const char* which);

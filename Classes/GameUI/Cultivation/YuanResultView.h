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

// Each fate has two pictures. Returns the frame name of the fate's symbol if `which` is "", or of the fate's flower if
// `which` is "_hua". `slot` is from 0 to 2.
std::string fateFrame(int slot, const char* which);

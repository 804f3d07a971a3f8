#pragma once

#include "Framework/Screen.h"

// The friends' ranking of the campaign, shown when a battle has lifted the player in it. The result dialog opens after
// it.
class BattlePveRank : public Screen {
public:
    bool init() override;
    void refresh() override;
    void onEnter() override;

private:
    void offerSharing();
    void onShare();
    void onTell();
    void onClose();
};

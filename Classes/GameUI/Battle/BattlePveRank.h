#pragma once

#include "Framework/Screen.h"

// The friends' ranking in the campaign. It opens when a battle has raised the player's rank. When the player
// closes the ranking, the result dialog opens.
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

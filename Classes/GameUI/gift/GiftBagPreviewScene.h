#pragma once

#include "Framework/Screen.h"

struct GiftBagData;

// Shows what a gift bag or a list of awards contains: gold and silver, and up to four things below. Before opening this
// screen, the caller must set the contents with TreasureManager::setGiftBoxData.
class GiftBagPreviewScene : public Screen {
public:
    bool init() override;

private:
    void showContents(const GiftBagData& bag, engine::Node& sheet);
};

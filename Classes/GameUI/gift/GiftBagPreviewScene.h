#pragma once

#include "Framework/Screen.h"

struct GiftBagData;

// What a gift bag or a list of awards holds, as TreasureManager::setGiftBoxData has prepared it: gold and silver, and
// below them up to four things.
class GiftBagPreviewScene : public Screen {
public:
    bool init() override;

private:
    void showContents(const GiftBagData& bag, engine::Node& sheet);
};

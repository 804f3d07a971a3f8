#pragma once

#include "Framework/Screen.h"

namespace item {
class iteminfo;
}

// Describes an item. For a fragment, also shows the values of the whole piece of equipment. Opened by
// ItemManager::showItemDetailView.
class ItemSceen : public Screen {
public:
    bool init() override;

private:
    void showItem(const item::iteminfo& info);
    void showWhole(int equipId);
    void showLimits(const item::iteminfo& info);
};

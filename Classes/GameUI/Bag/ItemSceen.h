#pragma once

#include "Framework/Screen.h"

namespace item {
class iteminfo;
}

// Describes an item. For a fragment, it also shows what the fragments become. ItemManager::showItemDetailView opens it.
class ItemSceen : public Screen {
public:
    bool init() override;

private:
    void showItem(const item::iteminfo& info);
    void showWhole(int equipId);
    void showLimits(const item::iteminfo& info);
};

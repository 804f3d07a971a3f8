#pragma once

#include "Framework/Screen.h"

namespace item {
class iteminfo;
}

// What an item is; for a fragment also what it becomes. ItemManager::showItemDetailView opens it.
class ItemSceen : public Screen {
public:
    bool init() override;

private:
    void showItem(const item::iteminfo& info);
    void showWhole(int equipId);
    void showLimits(const item::iteminfo& info);
};

#pragma once

#include "Framework/Screen.h"
#include "ModelManager/things/ContentKinds.h"

// Generals, souls, items, equipment, skills, gifts and fragments of equipment can be listed.
using _eListTypeIndex = _eIconTypeIndex;

// The popup in which the player picks one of his things of a kind. After a pick or a cancel, all popups are closed.
//
//     InventoryListView::showSeting(kIconEquipment, Callback(this, &ExchangeRow::onPicked), quality, true);
//     CGame::Instance()->ShowPopup(kThingChoiceView);
class InventoryListView : public Screen {
public:
    static constexpr int kAnyQuality = -1;
    using Picked = engine::Callback<void(_eListTypeIndex kind, int id)>; // for souls, `id` is their general's

    // Sets what the popup lists whenever it opens from now on. Gifts have no quality; only generals, equipment and
    // skills can be in use.
    static void showSeting(_eListTypeIndex kind, const Picked& callFunc, int quality, bool isExcludeUsing);

    bool init() override;
    void refresh() override;

private:
    struct Settings {
        _eListTypeIndex type = kIconNothing;
        Picked callFunc;
        int quality = kAnyQuality;
        bool isExcludeUsing = false;
    };
    static Settings& nextSettings();
    void SelectCallFunc(int id);

    Settings m_settings = nextSettings();
    std::vector<int> m_rows; // the managers' ids; the lowest row first
};

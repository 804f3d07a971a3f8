#pragma once

#include "Framework/Screen.h"
#include "ModelManager/things/ContentKinds.h"

// The kinds that can be listed are generals, souls, items, equipment, skills, gifts and fragments of equipment.
using _eListTypeIndex = _eIconTypeIndex;

// A popup that lists the player's things of one kind, such as their equipment, and lets the player pick one. After the
// choice, or if the player cancels it, all popups close.
//
//     InventoryListView::showSeting(kIconEquipment, Callback(this, &ExchangeRow::onPicked), quality, true);
//     CGame::Instance()->ShowPopup(kThingChoiceView);
class InventoryListView : public Screen {
public:
    static constexpr int kAnyQuality = -1;
    using Picked = engine::Callback<void(_eListTypeIndex kind, int id)>; // for souls, `id` is the id of their general

    // Sets what the popup lists when it opens next. `quality` has no effect on gifts. `isExcludeUsing` has an effect
    // only on generals, equipment and skills.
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
    std::vector<int> m_rows; // ids or indexes of the listed things; row 0 is at the bottom
};

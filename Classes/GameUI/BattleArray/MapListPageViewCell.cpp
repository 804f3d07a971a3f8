/*
 * Fills a page of the map list from two lists in the BattleArrayManager, which are treated as one:
 * owned maps first, then the locked ones. The page and the slot give an index into this joined
 * list. Names, icons and opening levels come from the BattleMapManager, and a tap is passed on
 * through the caller's callback.
 */
#include "GameUI/BattleArray/MapListPageViewCell.h"

#include "Base/TextIds.h"
#include "ModelManager/formation/BattleArrayManager.h"

using namespace engine;

namespace {

int listedMapCount()
{
    auto* formation = BattleArrayManager::Instance();
    return formation->getAvalibleMapLen() + formation->getNotAvalibleMapLen();
}

}

int MapListPageViewCell::pageCount()
{
    // Rounds up so that a partly filled last page counts: 7 maps give (7 + 2) / 3 = 3 pages, and 0
    // maps give none.
    return (listedMapCount() + kMaps - 1) / kMaps;
}

void MapListPageViewCell::show(int page, int chosenMapId, const Choice& choose)
{
    auto* formation = BattleArrayManager::Instance();
    auto* maps = BattleMapManager::Instance();
    for (int slot = 0; slot < kMaps; ++slot) {
        const auto holder = format("mapnode%d", slot + 1);
        const int index = page * kMaps + slot, owned = formation->getAvalibleMapLen();
        scene()->setChildVisible(holder, index < listedMapCount());
        if (index >= listedMapCount())
            continue;
        const bool isOwn = index < owned;
        // With 4 owned maps, slot 2 of page 1 has index 5, which is entry 1 of the locked list.
        const int id =
            isOwn ? formation->getAvaliableMapByIndex(index) : formation->getnotAvaliableMapByIndex(index - owned);
        // The lambda holds copies of the callback, the id and the slot, so the button still works
        // after show() has returned. The slot is the one within the page, from 0 to 2.
        auto& cell =
            place(holder, "publish/Common/UI/bz_mapcell.ccbi", { { "mapCellBtn", [=] { choose(id, slot); } } });
        if (auto icon = maps->getMapIconName(id); !icon.empty())
            for (auto* sprite : { "mapIcon", "gray_mapIcon" })
                cell.setSpriteFrame(sprite, icon + ".png");
        cell.setLableTTF("mapname", maps->getMapName(id));
        cell.setLableTTF(
            "mapopenlv", format(StringManager::GetString(kTextFromLevel), maps->getBattleMapOpenLevel(id)));
        cell.setChildVisible("mapGrayLayer", !isOwn);
        cell.setChildVisible("mapCellBg", isOwn && id == chosenMapId);
        cell.setBtnEnable("mapCellBtn", isOwn);
    }
}

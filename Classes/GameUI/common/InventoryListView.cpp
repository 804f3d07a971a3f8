/*
 * Lists the player's things of one kind in a popup and passes the key of the chosen one to a
 * callback. showSeting leaves the request in one shared Settings object, which a new popup copies
 * into m_settings, so the call has to come before the popup is created. init then looks up the
 * kind in kPickableKinds. That row's `list` function sorts inside a manager and copies the keys
 * into m_rows, and its `fill` function draws a cell from one key.
 */
#include "GameUI/common/InventoryListView.h"

#include "Framework/CGame.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/SelectCell.h"
#include "Model/general.datalist.pb.h"
#include "Model/inventory.pb.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/ItemManager.h"
#include "network/protocol/ServerCommand.h"

namespace {

using Candidates = std::vector<int>;

// Copies the keys at once, so the popup's rows don't change when other code sorts the same manager
// again.
Candidates gatherCandidates(int count, auto keyAt)
{
    Candidates keys;
    for (int i = 0; i < count; ++i)
        keys.push_back(int(keyAt(i)));
    return keys;
}

Candidates generalsToPick(int quality, bool onlyFree)
{
    auto* generals = GeneralManager::Instance();
    generals->sortDynamicGeneralByLevelOnlyAtQuality(quality, onlyFree);
    return gatherCandidates(
        generals->getSortDynamicGeneralCount(), [=](int i) { return generals->getGeneralIdBySortIndex_level(i); });
}

// Takes two steps for each soul: the position in the sorted order gives an array index, and the
// soul at that index gives the key.
Candidates soulsToPick(int quality, bool)
{
    auto* generals = GeneralManager::Instance();
    generals->sortDynamicSoulsByLevelOnlyAtQuality(quality);
    return gatherCandidates(generals->getSortDynamicSoulsCount(), [=](int i) {
        return generals->getSoulDataByArrayIndex(generals->getSortedSoulIndexBySortIndex(i))->containerindex();
    });
}

// Reads the result of the bag's last sort. Items, fragments and equipment share that result, so
// the caller must sort immediately before this call.
Candidates sortedGrids()
{
    auto* bag = InventoryManager::Instance();
    return gatherCandidates(bag->getsortItemCount(), [=](int i) { return bag->getsortedItem(i)->gridid(); });
}

// Differs from fragmentsToPick only in the last argument of the sort.
Candidates itemsToPick(int quality, bool)
{
    InventoryManager::Instance()->sortDynamicItemAtQuality(quality, kFragments, true);
    return sortedGrids();
}

Candidates fragmentsToPick(int quality, bool)
{
    InventoryManager::Instance()->sortDynamicItemAtQuality(quality, kFragments, false);
    return sortedGrids();
}

Candidates equipmentToPick(int quality, bool onlyFree)
{
    InventoryManager::Instance()->sortDynamicEquipAtQuality(quality, onlyFree);
    return sortedGrids();
}

Candidates skillsToPick(int quality, bool onlyFree)
{
    auto* skills = SkillManager::Instance();
    skills->sortDynamicSkillAtQuality(quality, onlyFree);
    return gatherCandidates(
        skills->getSortSkillItemCount(), [=](int i) { return skills->getSortedSkillByIndex(i)->index(); });
}

Candidates giftsToPick(int, bool)
{
    auto presents = EmotionManager::Instance()->getPresentInfos();
    return gatherCandidates(int(presents.size()), [=](int i) { return presents[size_t(i)].presentID; });
}

// `list` and `fill` of a row must agree on the meaning of the key. For example, equipment uses the
// grid id in both, and skills use the index.
constexpr struct PickableKind {
    _eListTypeIndex type;
    const char *symbol, *rowFile;
    Candidates (*list)(int quality, bool onlyFree);
    void (SelectCell::*fill)(int key);
} kPickableKinds[] = {
    { kIconGeneral, "huoban", "generalCellView", generalsToPick, &SelectCell::setGeneraldate },
    { kIconSoul, "huoban", "generalCellView", soulsToPick, &SelectCell::setSouldate },
    { kIconItem, "daoju", "itemCellView", itemsToPick, &SelectCell::setItem },
    { kIconEquipment, "zhuangbei", "equipCellView", equipmentToPick, &SelectCell::setEquipment },
    { kIconSkill, "jineng", "skilCellView", skillsToPick, &SelectCell::setSkilldata },
    { kIconGift, "daoju", "itemCellView", giftsToPick, &SelectCell::setPresentInfo },
    { kIconFragment, "zhuangbei", "itemCellView", fragmentsToPick, &SelectCell::setFragment },
};

// The result is null for a kind without a row, such as kIconNothing.
const PickableKind* pickableKind(_eListTypeIndex type)
{
    return firstWith(kPickableKinds, &PickableKind::type, type);
}

}

// Holds a single request. A second showSeting replaces the first, and the values stay here after a
// popup has copied them.
InventoryListView::Settings& InventoryListView::nextSettings()
{
    static Settings settings;
    return settings;
}

void InventoryListView::showSeting(_eListTypeIndex kind, const Picked& callFunc, int quality, bool isExcludeUsing)
{
    nextSettings() = { kind, callFunc, quality, isExcludeUsing };
}

bool InventoryListView::init()
{
    if (!loadScene("publish/Phase2/inventoryListView.ccbi"))
        return false;
    bind("cancelButton", [] { CGame::Instance()->ClosePopups(); });
    auto* kind = pickableKind(m_settings.type);
    // The popup still opens for an unknown kind. The cancel button is already bound at this point,
    // so the player can leave.
    if (!kind)
        return true;
    scene()->setSpriteFrame("typeIcon", engine::format("publish/Common/UI/details.plist#%s.png", kind->symbol));
    m_rows = kind->list(m_settings.quality, m_settings.isExcludeUsing);
    showList<SelectCell>("tableList",
        { .file = engine::format("publish/Phase2/%s.ccbi", kind->rowFile),
            .cellSize = { 600, 140 },
            .order = ZQTableView::BottomUp,
            .count = [this] { return int(m_rows.size()); },
            .fill =
                [this, kind](SelectCell& cell, int row) {
                    (cell.*kind->fill)(m_rows[size_t(row)]);
                    cell.setSelectCallFunc(engine::Callback(this, &InventoryListView::SelectCallFunc));
                } });
    fitWindow(*scene(), "tableList", 280);
    // After any of these messages the keys may be out of date, so they are gathered again before
    // the table reloads. `kind` points into a constant table and stays valid for as long as the
    // lambdas exist.
    listen({ ZQCMD_SC_USERBAG_SYN, ZQCMD_CSC_SKILL_DATA, ZQCMD_SC_USERGENERAL_FULLDATA,
               ZQCMD_SC_USERGENERAL_BATTLEARRAY, ZQCMD_SC_EMOTION_SYNC },
        [this, kind] {
            m_rows = kind->list(m_settings.quality, m_settings.isExcludeUsing);
            reloadList("tableList");
            refresh();
        });
    return true;
}

void InventoryListView::refresh()
{
    scene()->setLableTTF("countLabel", m_rows.size());
    scene()->setChildVisible("empty", m_rows.empty());
}

void InventoryListView::SelectCallFunc(int id)
{
    // The callback may close this popup. The reference keeps the object, and with it the callback
    // that is running, alive until the end of this function.
    engine::Ref keep(this);
    m_settings.callFunc(m_settings.type, id);
    CGame::Instance()->ClosePopups();
}

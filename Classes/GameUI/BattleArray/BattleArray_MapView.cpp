/*
 * Lets the player edit the formation locally and sends it only on request. Choosing a map,
 * arranging automatically and returning from the list of generals all end in refresh, which hands
 * m_mapId to the BattleArrayManager and redraws the board, the texts and the joint attack. The
 * server's answer comes back through flags that update polls. Once a save is accepted, the player
 * is taken back to the formation, and onExit drops whatever edits remain.
 */
#include "GameUI/BattleArray/BattleArray_MapView.h"

#include "Base/TextIds.h"
#include "Extensions/ZQChooser.h"
#include "Extensions/ZQPageView.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/BattleArray/FigureBoard.h"
#include "GameUI/BattleArray/MapListPageViewCell.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/Tooltip.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralRequests.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "network/protocol/ServerCommand.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace {

constexpr const char* kMapPager = "arraymapPage";

// If `guide` is the running guide, moves it on to `step`.
void leadMapGuideOn(int guide, int step)
{
    // Callers can name several guides in a row, as a guide that isn't running is left alone.
    if (GuideManager::Instance()->showId() == guide)
        GuideManager::Instance()->onViewChange(0, kFormationMapView, step);
}

void saveFormation()
{
    DataPacketFactory::SendUpdateMyBattleArray(BattleArrayManager::Instance()->getNewBattleMapId());
}

void returnToFormation()
{
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kFormationView);
}

}

bool BattleArray_MapView::init()
{
    if (!loadScene("publish/Common/UI/bz_zx.ccbi"))
        return false;
    auto* formation = BattleArrayManager::Instance();
    formation->m_changeAccepted = false; // may still be set from a formation that was saved before a fight
    const int index = formation->getarrayIdIndexInAvaliableArray(formation->getBattleMapId());
    m_mapId = formation->getAvaliableMapByIndex(index);
    m_board = fillPlaceholder(*scene(), "bigMapShow", make<FigureBoard>());
    m_dots = fillPlaceholder(
        *scene(), "pagePoint", ZQChooser::create(MapListPageViewCell::pageCount(), "publish/Common/UI/common_m.plist"));

    showList<MapListPageViewCell>(kMapPager,
        { .count = MapListPageViewCell::pageCount,
            .fill =
                [this](auto& cell, int page) {
                    // m_mapId is read when a page is filled, so pages that already exist keep
                    // their old selection mark until reloadList is called.
                    cell.show(page, m_mapId, [this](int mapId, int slot) { onChooseMap(mapId, slot); });
                },
            .selected =
                [this](auto&, int page) {
                    if (m_dots)
                        m_dots->setSelectIndex(page);
                } });
    // Whole division finds the page that holds the map. If a page held 3 maps, index 7 would be on
    // page 2. A map that isn't in the list gives a negative index, which opens page 0.
    node<ZQPageView>(kMapPager).selectPageByIndex(std::max(index, 0) / MapListPageViewCell::kMaps, false, 0);

    // The joint attack button explains itself only while it is held: the touch opens the tooltip
    // and the release closes it.
    bind({ { "auto", &BattleArray_MapView::onAuto }, { "arraymap_yes", saveFormation },
        { "arraymap_back", &BattleArray_MapView::onBack },
        { "lianxieBtn", &BattleArray_MapView::explainJointAttack, kTouchDown },
        { "lianxieBtn", closeTooltip, kTouchUp } });
    // A new formation from the server replaces all edits, and can open more maps.
    listen({ ZQCMD_SC_USERGENERAL_BATTLEARRAY }, [this] {
        refresh();
        reloadList(kMapPager);
    });
    scheduleUpdate();
    return true;
}

void BattleArray_MapView::onEnter()
{
    Screen::onEnter();
    for (int guide : { kRoomForFourGuide, kRoomForFiveGuide, kJointAttackGuide })
        leadMapGuideOn(guide, 3);
}

void BattleArray_MapView::onExit()
{
    BattleArrayManager::Instance()->dropEdits();
    Screen::onExit();
}

void BattleArray_MapView::update(float)
{
    // Checked on each frame because a guide can start or end while the screen is open. Turning the
    // page would move the maps away from under the guide.
    node<ZQPageView>(kMapPager).setScrollEnabled(!GuideManager::Instance()->isGuideShow());
    auto* formation = BattleArrayManager::Instance();
    // Returns before m_changeAccepted is read, so if both flags are set, the acceptance is handled
    // on the next frame.
    if (std::exchange(formation->m_staysAsItWas, false))
        return refresh();
    if (!std::exchange(formation->m_changeAccepted, false))
        return;
    // The same flag answers two requests. With the list of generals open, a general was picked
    // there, so only the list closes. Without it, the formation was saved and this screen is done.
    if (!openView(kGeneralsView))
        return returnToFormation();
    CGame::Instance()->ClosePopup(kGeneralsView);
    refresh();
}

void BattleArray_MapView::refresh()
{
    auto* maps = BattleMapManager::Instance();
    // Leaves before anything is written, so an id without map data doesn't become the formation's
    // new map.
    if (!maps->getBattleMapInfoById(m_mapId))
        return;
    BattleArrayManager::Instance()->setNewBattleMapId(m_mapId);
    scene()->setLableTTF("arraymap_name", maps->getMapName(m_mapId));
    scene()->setLableTTF("arraymap_mapTip", maps->getMapDes(m_mapId));
    if (m_board)
        m_board->show(m_mapId);
    showJointAttack();
}

void BattleArray_MapView::showJointAttack()
{
    auto icon = BattleArrayManager::getLianxiejiIconFullPath(BattleArrayManager::Instance()->getLianxiejiType(false));
    // An empty path means that the present generals have no joint attack, and then both the button
    // and its icon are hidden.
    scene()->setChildVisible("lianxieBtn", !icon.empty());
    scene()->setChildVisible("lianxieNode", !icon.empty());
    if (!icon.empty())
        place("lianxieNode", icon);
}

void BattleArray_MapView::explainJointAttack()
{
    const int name = BattleArrayManager::getLianxiejiNameStrId(BattleArrayManager::Instance()->getLianxiejiType(false));
    if (name > 0)
        showTooltip(format(StringManager::GetString(kTextJointAttack), StringManager::GetString(name)),
            node("lianxieBtn").getPosition() - Point { 220, 0 });
}

void BattleArray_MapView::onChooseMap(int mapId, int slot)
{
    m_mapId = mapId;
    refresh();
    reloadList(kMapPager);
    // The guide waits for slot 1 in particular. Other slots choose their map too but don't move
    // the guide on.
    if (slot == 1)
        leadMapGuideOn(kRoomForFourGuide, 4);
}

void BattleArray_MapView::onAuto()
{
    BattleArrayManager::Instance()->autoArrayGenerals();
    refresh();
    // Arranging automatically completes a step in both guides, but under a different number in
    // each.
    leadMapGuideOn(kRoomForFourGuide, 5);
    leadMapGuideOn(kRoomForFiveGuide, 4);
}

void BattleArray_MapView::onBack()
{
    if (!BattleArrayManager::Instance()->isBattleArrayDataChanged())
        return returnToFormation();
    // OK only sends the formation. The screen stays open until update sees the acceptance. Cancel
    // leaves at once, and onExit then drops the edits.
    ask({ .text = kTextSaveFormation,
        .left = { kTextOk, saveFormation },
        .right = { .text = kTextCancel, .action = returnToFormation, .look = ButtonLook::Slate } });
}

/*
 * Sets a stage's enemies against the player's formation and leads from there into the fight. init
 * reads the opponent from the BattleArrayManager, draws the enemies once and sets up the pager.
 * refresh and the arrows both go through showPage, which updates the page, dots, map name and
 * arrows together. Turning a page also makes its map the new battle map, and onFight sends that
 * map with the edits. m_keepsEdits tells onExit whether the edits must survive the closing of the
 * popup.
 */
#include "GameUI/BattleArray/BattleArray_CmpDlg.h"

#include "Extensions/ZQChooser.h"
#include "Extensions/ZQPageView.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/BattleArray/PortraitBoard.h"
#include "GameUI/common/Placeholders.h"
#include "Model/stage.pb.h"
#include "ModelManager/adventures/VermoskaManager.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/Elements.h"
#include "ModelManager/generals/GeneralRequests.h"
#include "ModelManager/Pictures.h"

#include <algorithm>

using namespace engine;

namespace {

// Returns null for an element that Elements doesn't know, and showEnemy then leaves that enemy
// without a badge.
ZQCCBNode* createEnemyBadge(int element)
{
    auto* known = Elements::find(element);
    auto* badge = known ? ZQCCBNode::create(Pictures::commonScene("gkxq_shuxing")) : nullptr;
    if (!badge)
        return nullptr;
    badge->setSprite("elementImg", Elements::pedestalIcon(element));
    badge->setSpriteFrame("elementName", format("publish/Common/UI/bz.plist#gkxq_bg_buzheng%s.png", known->suffix));
    return badge;
}

}

void ArrayMapPageViewCell::show(int mapId)
{
    // The pager can fill the same cell again, for example through reloadData in showPage, so the
    // former board has to go first.
    removeAllChildren();
    auto* board = make<PortraitBoard>(mapId, kCompareHeads);
    if (!board)
        return;
    board->showHeads(BattleArrayManager::Instance()->getBattleGeneralIndex(true), PortraitBoard::kBare);
    // Takes any number of arguments because swapped passes two positions while tapped and putBack
    // pass one. Capturing the bare pointer works because the board itself holds these callbacks.
    auto lightNone = [board](auto...) { board->lightHead(SwapBoard::kNowhere); };
    board->on = { .pressed = [board](int position) { board->lightHead(position); },
        .tapped = lightNone,
        .swapped = lightNone,
        .putBack = lightNone };
    addChild(board);
}

bool BattleArray_CmpDlg::init()
{
    if (!loadScene("publish/Common/UI/gkxq_dz.ccbi"))
        return false;
    auto* formation = BattleArrayManager::Instance();
    m_opponent = formation->getBattleArrayCmpDlgType();
    if (auto* stage = PveManager::Instance()->getStageById(m_opponent.id))
        scene()->setLableBMFont("titlename", stage->name());
    showEnemy();

    bind({ { "closebtn", &BattleArray_CmpDlg::goBack }, { "backbtn", &BattleArray_CmpDlg::goBack },
        { "button", &BattleArray_CmpDlg::onFight } });
    for (auto [holder, by] : { std::pair { "small_jt_l", -1 }, { "small_jt_r", 1 } })
        place(holder, Pictures::commonScene("btn_jt_small"), { { "commonArrowBtn", [this, by] { onTurnPage(by); } } });
    fillPlaceholder(
        *scene(), "pagePoint", ZQChooser::create(formation->getAvalibleMapLen(), "publish/Common/UI/common_m.plist"));

    node<ZQPageView>("pageview").setScrollEnabled(false); // because dragging moves the portraits
    showList<ArrayMapPageViewCell>("pageview",
        { .count = [=] { return formation->getAvalibleMapLen(); },
            .fill = [=](ArrayMapPageViewCell& cell,
                        int page) { cell.show(formation->getAvaliableMapByIndex(page)); } });
    return true;
}

void BattleArray_CmpDlg::refresh()
{
    auto* formation = BattleArrayManager::Instance();
    // A negative index, for a map that isn't in the list, becomes 0, so the popup opens on the
    // first page.
    showPage(std::max(formation->getarrayIdIndexInAvaliableArray(formation->getNewBattleMapId()), 0));
}

void BattleArray_CmpDlg::onExit()
{
    // Every way out passes through here. Only onFight sets the flag, and it does so before
    // close(), because dropping the edits first would leave nothing new to send.
    if (!m_keepsEdits)
        BattleArrayManager::Instance()->dropEdits();
    Screen::onExit();
}

// Shows the enemies of the stage's first fight. A stage can have several fights.
void BattleArray_CmpDlg::showEnemy()
{
    // A kind or id of -1 means that no opponent was set, so the enemy side stays empty.
    if (m_opponent.kind == -1 || m_opponent.id == -1)
        return;
    auto* stages = PveManager::Instance()->getPveStageManager();
    auto* maps = BattleMapManager::Instance();
    const int battle = stages->getBattleIdByStageId(m_opponent.id), mapId = stages->getNpcArrayID(battle, 0);
    const auto file = maps->getEnemyMapccbName(mapId);
    auto* map =
        fillPlaceholder(*scene(), "enemyNode", file.empty() ? nullptr : ZQCCBNode::create(Pictures::commonScene(file)));
    if (!map)
        return;
    map->setAnchorPoint({});
    for (int slot = 0; slot < kFormationColumns; ++slot) {
        auto* enemy = stages->getNpcPosInfo(battle, slot, 0);
        // A slot without an enemy, or with position -1, is skipped and the later slots are still
        // shown.
        if (!enemy || enemy->npc_pos() == -1)
            continue;
        auto* mark = map->member(maps->getMapNodeNameByPosIndex(mapId, enemy->npc_pos()));
        if (auto* badge = mark ? createEnemyBadge(maps->getNpcElementType(enemy->npc_id())) : nullptr) {
            // The badge is added to the map itself, not to the mark, so it has to take over the
            // mark's position.
            badge->setPosition(mark->getPosition());
            map->addChild(badge);
        }
    }
}

void BattleArray_CmpDlg::showPage(int page)
{
    auto* formation = BattleArrayManager::Instance();
    m_page = page;
    auto& pages = node<ZQPageView>("pageview");
    pages.reloadData(); // pages that were filled before the last swap still show the old order
    pages.selectPageByIndex(page, false, 0);
    if (auto* dots = as<ZQChooser>(node("pagePoint").getFirstChild()))
        dots->setSelectIndex(page);
    scene()->setLableBMFont(
        "mymapname", BattleMapManager::Instance()->getMapName(formation->getAvaliableMapByIndex(page)));
    // With three maps, page 0 shows only the right arrow, page 1 both and page 2 only the left
    // one. onTurnPage relies on this, as it adds its step to m_page without a range check.
    scene()->setChildVisible("small_jt_l", page > 0);
    scene()->setChildVisible("small_jt_r", page < formation->getAvalibleMapLen() - 1);
}

void BattleArray_CmpDlg::onTurnPage(int by)
{
    auto* formation = BattleArrayManager::Instance();
    showPage(m_page + by);
    // The map id follows the page, so a later refresh opens the same page again and onFight saves
    // the map that the player sees.
    formation->setNewBattleMapId(formation->getAvaliableMapByIndex(m_page));
}

// If the popup was opened from a stage's details, opens them again.
void BattleArray_CmpDlg::goBack()
{
    // Read before close(), so that the decision no longer depends on this popup once it has
    // closed.
    const bool fromStage = m_opponent.kind == kStage;
    close();
    if (fromStage)
        CGame::Instance()->ShowPopup(kStageView);
}

// Sends the formation before the request for the fight. The server handles them in this order, so the fight uses the
// new formation.
void BattleArray_CmpDlg::onFight()
{
    // A stage fight also needs a current stage index of 0 or more. If neither this nor a tower
    // enemy applies, the tap does nothing and the popup stays open with its edits.
    const bool onStage = m_opponent.kind == kStage && PveManager::Instance()->getCurrentStageIndex() >= 0;
    if (!onStage && m_opponent.kind != kTowerEnemy)
        return;
    m_keepsEdits = true;
    CGame::Instance()->ClosePopup(kStageView);
    close();
    // An unchanged formation isn't sent again. The fight request below goes out in either case.
    if (auto* formation = BattleArrayManager::Instance(); formation->isBattleArrayDataChanged())
        DataPacketFactory::SendUpdateMyBattleArray(formation->getNewBattleMapId());
    if (onStage)
        PveManager::Instance()->onFight();
    else
        VermoskaManager::Instance()->pveBattle();
}

/*
 * Couples a map of portraits with a pager of cards, one card per map position, and keeps both up
 * to date with the server. A selection can start on either side: a pressed portrait calls
 * jumpToPageViewCell, and a turned page calls updateHeadSelState on the portraits. Both ways store
 * the position through setSelColumIndex. Replies to changes arrive as flags in the
 * BattleArrayManager, which update reads and clears on each frame. Positions count places on the
 * map, and columnAt turns them into the columns by which the formation stores its generals.
 */
#include "GameUI/BattleArray/BattleArray_InfoView.h"

#include "Extensions/ZQPageView.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/BattleArray/BattleArrayInfo_BigShowCell.h"
#include "GameUI/BattleArray/BattleArrayInfo_MapLayer.h"
#include "GameUI/common/Placeholders.h"
#include "Model/pet.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/trade/ShopManager.h"
#include "network/protocol/PetMessages.h"
#include "network/protocol/ServerCommand.h"

#include <utility>

using namespace engine;

namespace {

constexpr const char* kCardPager = "arrayinfo_page";
// The guides in which the second and the third general join the formation, and the empty page to which each guide
// leads.
constexpr std::pair<int, int> kGuidedPages[] = { { kDressingGuide, 1 }, { kNewFighterGuide, 2 } };

}

bool BattleArray_InfoView::init()
{
    if (!loadScene("publish/Common/UI/bz_szkp_zx.ccbi"))
        return false;
    m_music = "zhujiemian";
    auto* formation = BattleArrayManager::Instance();
    // Clears what an earlier screen may have left behind, so that old replies don't close a list
    // here and the saved formation is shown without unsaved edits.
    formation->resetEquipSkillChangeFlag();
    formation->m_changeAccepted = formation->m_arrayReceived = false;
    formation->dropEdits();
    m_mapId = formation->getBattleMapId();
    m_mapType = BattleMapManager::Instance()->getBattleMapType(m_mapId);

    // Creating the layer already selects the first general and reports it through
    // setSelColumIndex. So m_selected is set before the pager is moved to it further down.
    m_heads = fillPlaceholder(*scene(), "arrayinfo_mapnode", BattleArrayInfo_MapLayer::create(m_mapId, this));
    showList<BattleArrayInfo_BigShowCell>(kCardPager,
        { .count = [this] { return m_mapType; },
            .fill = [this](auto& card, int page) { card.show(columnAt(page, m_mapType)); },
            .selected =
                [this](auto&, int page) {
                    if (m_heads)
                        m_heads->updateHeadSelState(page);
                } });
    // Still -1 if no column has a general. The pager then stays where it is.
    if (m_selected >= 0)
        node<ZQPageView>(kCardPager).selectPageByIndex(m_selected, false, 0);
    // Comes after the normal selection, because a running guide has to override it and lead to its
    // empty page.
    for (auto [guide, page] : kGuidedPages)
        if (GuideManager::Instance()->ForceGuideProgress() == guide)
            jumpToPageViewCell(page);

    bind({ { "arraybtn", [] { CGame::Instance()->ChangeView(kGameScene, kFormationMapView); } },
        { "button", &BattleArray_InfoView::onShare }, { "petBtn", &BattleArray_InfoView::onPet } });
    listen({ ZQCMD_CSC_USERINFO_SYN }, &BattleArray_InfoView::showPower);
    // These messages change what a card shows but not who stands where, so only the selected card
    // is filled again.
    listen({ ZQCMD_SC_USERBAG_SYN, ZQCMD_SC_USERGENERAL_FULLDATA, ZQCMD_CSC_SKILL_DATA },
        [this] { refreshSelPageData(m_selected); });
    tellGuideOnEnter({ kCardPager });
    scheduleUpdate();
    return true;
}

void BattleArray_InfoView::refresh()
{
    scene()->setLableTTF("arrayinfo_mapname", BattleMapManager::Instance()->getMapName(m_mapId));
    scene()->setChildVisible("grp_share", Character::Instance()->getShare());
    showPower();
    showPet();
}

void BattleArray_InfoView::showPower()
{
    scene()->setLableTTF("arrayinfo_mapzhanli", Character::Instance()->getCombat());
}

void BattleArray_InfoView::showPet()
{
    auto* pets = PetManager::Instance();
    const int grid = pets->getFightPetGridID();
    // A negative grid id means that no pet is set to fight. The blank frame and the picture
    // exclude each other.
    scene()->setChildVisible("petBlankKuang", grid < 0);
    scene()->setChildVisible("petImg", grid >= 0);
    auto* pet = grid < 0 ? nullptr : pets->getPetGridByGridID(grid);
    if (auto* info = pet ? pets->getPetInfoByID(pet->pet_id) : nullptr)
        scene()->setSprite("petImg", Pictures::card(info->yuan_icon()));
}

// Once the server has replied to a change, closes the list in which the player picked the general or the equipment, and
// updates the pages.
void BattleArray_InfoView::update(float)
{
    auto* formation = BattleArrayManager::Instance();
    if (std::exchange(formation->m_changeAccepted, false))
        CGame::Instance()->ClosePopup(kGeneralsView);
    const bool arrived = std::exchange(formation->m_arrayReceived, false);
    // Both flags are read before either is tested. If they are set in the same frame, one pass
    // handles both and neither is left for the next frame.
    const bool refused = std::exchange(formation->m_staysAsItWas, false);
    if (arrived)
        CGame::Instance()->ClosePopup(kBagView);
    // A refusal goes on to the reload as well, because the portraits and cards may show a change
    // that the server didn't take. Unlike a new formation, it leaves the bag open.
    if (!arrived && !refused)
        return;
    if (m_heads)
        m_heads->initHeadData();
    updatePageViewData(m_selected);
}

void BattleArray_InfoView::setSelColumIndex(int position)
{
    // exchange returns the former position, so the change marks are reset only on a real move:
    // going from 0 to 2 resets them, selecting 2 again doesn't.
    if (std::exchange(m_selected, position) != position)
        BattleArrayManager::Instance()->resetEquipSkillChangeFlag();
}

void BattleArray_InfoView::jumpToPageViewCell(int page)
{
    // Also catches -1, which update passes on through updatePageViewData while nothing is
    // selected.
    if (page < 0 || page >= m_mapType)
        return;
    // Must happen before the page is filled. Otherwise the page would highlight changes that were made on the previous
    // page.
    setSelColumIndex(page);
    node<ZQPageView>(kCardPager).selectPageByIndex(page, false, 0);
    // Tells other screens which column is being edited. BattleArray_YuanhuDlg, for one, reads it
    // when it opens.
    BattleArrayManager::Instance()->setCurrentChangeManColumIndex(columnAt(page, m_mapType));
}

void BattleArray_InfoView::updatePageViewData(int page)
{
    for (int each = 0; each < m_mapType; ++each)
        refreshSelPageData(each);
    jumpToPageViewCell(page);
}

void BattleArray_InfoView::refreshSelPageData(int page)
{
    // If the pager has no card for this page, there is nothing to refill and the cast gives null.
    if (auto* card = as<BattleArrayInfo_BigShowCell>(node<ZQPageView>(kCardPager).cellAtIndex(page)))
        card->show(columnAt(page, m_mapType));
}

void BattleArray_InfoView::onShare()
{
    if (LoginManager::Instance()->checkGuestMode())
        return;
    ShopManager::Instance()->setShareSceneType(kShareFormation);
    CGame::Instance()->ShowPopup(kSharePhotoView, true);
}

void BattleArray_InfoView::onPet()
{
    if (!ButtonManager::Instance()->isOpened(kPetsFeature, true))
        return;
    PetManager::Instance()->setListFrome(kPetsFromFormation);
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kPetsView);
}

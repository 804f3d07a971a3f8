/*
 * Reads the viewed player's formation from FriendManager and shows the portraits, the pages and
 * the pet. Portraits and pages share one position number, from 0 to m_mapType - 1, and columnAt()
 * turns it into an index of the server's slots. A tap on a portrait goes through
 * jumpToPageViewCell(), and a change of page comes back through the list's selected callback; both
 * end in updateHeadSelState(). init() sets m_mapType first, because the rest depends on it.
 */
#include "GameUI/Friend/FriendBattleArrayView.h"

#include "Extensions/ZQPageView.h"
#include "GameUI/BattleArray/PortraitBoard.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/Friend/FriendBattleArray_BigShowCell.h"
#include "Model/pet.pb.h"
#include "ModelManager/formation/BattleMapManager.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/Pictures.h"

using namespace engine;

static TPetDetailShowData detailOfViewedPet(const CProto::stBattlePetBasic& pet)
{
    auto asSkill = [](CProto::stSkillDataBasic skill) { return CProto::stSkillData { skill.id, skill.level }; };
    TPetDetailShowData detail;
    detail.petId = pet.pet_id;
    detail.level = pet.level;
    detail.stage = int(pet.advancement);
    detail.growth = int(pet.growth);
    std::copy_n(pet.attributes.begin(), detail.attributes.size(), detail.attributes.begin());
    detail.defaultSkill = asSkill(pet.own_skill);
    // The number of skills comes separately from the record, so it is capped at the size of the
    // array: a count of 9 for an array of 5 copies 5.
    const int learned = std::min<int>(FriendManager::Instance()->getFriendPetInstallSkilllen(), pet.skills.size());
    std::transform(pet.skills.begin(), pet.skills.begin() + learned, std::back_inserter(detail.skills), asSkill);
    return detail;
}

bool FriendBattleArrayView::init()
{
    auto* formation = FriendManager::Instance()->getPlayerBuzhenInfo();
    if (!formation || !loadScene("publish/Common/UI/bz_szkp_zx_friend.ccbi"))
        return false;
    // The map type is also the number of positions. The cap keeps it within the columns of a
    // formation.
    m_mapType = std::min(BattleMapManager::Instance()->getBattleMapType(formation->map_id), kFormationColumns);
    scene()->setLableTTF("arrayinfo_mapzhanli", formation->power);
    bind("backBtn", &Screen::close);
    initMyMapData(formation->map_id);
    initPetData();

    showList<FriendBattleArray_BigShowCell>("arrayinfo_page",
        { .count = [this] { return m_mapType; },
            .fill = [this](auto& card, int page) { card.initData(columnAt(page, m_mapType)); },
            .selected = [this](auto&, int page) { updateHeadSelState(page); } });
    // Starts with no portrait selected, and an empty formation stays that way. Otherwise the loop
    // opens the first position with a general: if the ids by position are -1, 7 and 9, that is
    // position 1. The board and the pages must exist by now.
    updateHeadSelState(PortraitBoard::kNowhere);
    for (int position = 0; position < m_mapType; ++position)
        if (formation->slots[columnAt(position, m_mapType)].general_id != -1) {
            jumpToPageViewCell(position);
            break;
        }
    return true;
}

void FriendBattleArrayView::initMyMapData(int mapId)
{
    scene()->setLableTTF("arrayinfo_mapname", BattleMapManager::Instance()->getMapName(mapId));
    m_heads = fillPlaceholder(*scene(), "arrayinfo_mapnode", make<PortraitBoard>(mapId, kFormationHeads));
    if (!m_heads)
        return;
    std::vector<int> generals;
    for (auto& column : FriendManager::Instance()->getPlayerBuzhenInfo()->slots)
        generals.push_back(column.general_id);
    m_heads->showHeads(generals, PortraitBoard::kFramed);
    m_heads->setMovable(false);
    m_heads->on.pressed = [this](int position) {
        if (position != PortraitBoard::kNowhere)
            jumpToPageViewCell(position);
    };
}

void FriendBattleArrayView::initPetData()
{
    auto& pet = FriendManager::Instance()->getPlayerBuzhenInfo()->pet;
    scene()->setChildVisible("petNode", pet.pet_id >= 0);
    if (pet.pet_id < 0)
        return;
    if (auto* info = PetManager::Instance()->getPetInfoByID(pet.pet_id))
        scene()->setSprite("petImg", Pictures::card(info->yuan_icon()));
    // The details are copied now, so the button does not depend on the manager's record later.
    bind("petBtn", [detail = detailOfViewedPet(pet)] { PetManager::Instance()->showOthersPetDetailView(detail); });
}

void FriendBattleArrayView::updateHeadSelState(int selected)
{
    // The reference is weak and can be null; the pages work without the board.
    if (!m_heads)
        return;
    m_heads->lightHead(selected);
    for (int position = 0; position < m_mapType; ++position)
        if (auto* head = m_heads->getHead(position))
            head->setScale(position == selected ? kFormationHeads.heldScale : kFormationHeads.restScale);
}

void FriendBattleArrayView::jumpToPageViewCell(int page)
{
    updateHeadSelState(page);
    node<ZQPageView>("arrayinfo_page").selectPageByIndex(page, false, 0);
}

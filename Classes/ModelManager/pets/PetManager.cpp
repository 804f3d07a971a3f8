/*
 * Keeps the player's pets and soul stacks as the server last reported them, and turns the player's
 * actions on a pet into popups, tips or requests. Lists from the server are merged record by
 * record into two vectors, which are then sorted again, so a position or pointer holds only until
 * the next list. The grid id of the fighting pet is stored apart from the records and has to
 * follow their changes. The cost of an evolution and the returns of a rebirth share one list, so
 * filling it for one replaces the other.
 */
#include "ModelManager/pets/PetManager.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/PendingPushes.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "Model/pet.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/Countdown.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/pets/PetRequests.h"
#include "ModelManager/things/ContentKinds.h"

#include <algorithm>

using namespace CProto;

namespace {

void tellAboutPet(const DisplayText& text)
{
    ZQTipManager::Instance()->ShowCenterTip(text, 3);
}

// Reaches the screen through PetChangeListener, so evolution and rebirth can share this without
// their own classes being known here.
void celebrateOn(unsigned viewId)
{
    withView<PetChangeListener>(viewId, [](auto& view) { view.playSucAnimation(); });
}

}

// The object is held by a plain pointer and isn't destroyed at program exit, so destructors of
// other static objects can still use it.
PetManager* PetManager::Instance()
{
    static auto* manager = new PetManager;
    return manager;
}

int PetManager::readLocalData()
{
    loadTable();
    return 0;
}

void PetManager::ReleaseData()
{
    clearTable();
    clearUpgradeCache();
    clearRebornCache();
    clearPetListCallback();
    m_pets.clear();
    m_souls.clear();
    // This is an id and not a pointer, so clearing the pets doesn't reset it.
    m_fighting = -1;
}

const PetGrid* PetManager::getPetGridByIdx(int position) const
{
    return atIndex(m_pets, position);
}

const PetGrid* PetManager::getPetGridByGridID(int gridId) const
{
    return firstWith(m_pets, &PetGrid::grid_id, gridId);
}

// If several records share a pet id, the first in list order wins, which after sorting is a
// fighting one if there is one.
const PetGrid* PetManager::getPetGridByPetID(int petId) const
{
    return firstWith(m_pets, &PetGrid::pet_id, petId);
}

const PetSoul* PetManager::getPetSoulByIdx(int position) const
{
    return atIndex(m_souls, position);
}

const PetSoul* PetManager::getPetSoulByID(int petId) const
{
    return firstWith(m_souls, &PetSoul::pet_id, petId);
}

// Pets without a row in the table rank below all others.
int64_t PetManager::classRank(int petId) const
{
    auto* base = getPetInfoByID(petId);
    return base ? base->class_() : INT64_MIN;
}

std::vector<int> PetManager::filterShowList(ePetShowSort order) const
{
    // Sorts a copy, so the positions that getPetGridByIdx uses don't change. The sort is stable:
    // two pets of level 10 keep their order from the main list.
    auto pets = m_pets;
    std::ranges::stable_sort(pets, std::greater(), [&](auto& pet) -> int64_t {
        // By state, the plain number of the state decides, without the extra key that puts the
        // fighting pet first in the main list.
        return order == kPetsByLevel ? pet.level : order == kPetsByClass ? classRank(pet.pet_id) : int(pet.state);
    });
    std::vector<int> grids;
    for (auto& pet : pets)
        grids.push_back(int(pet.grid_id));
    return grids;
}

// Each pet list adds its keys here, and dropMissing removes the records whose keys are lacking.
static ResyncedKeys toldPets, toldSouls;

// Records that the list leaves out stay as they are. A removal has to be told: by a count that
// isn't positive for souls, by a negative pet id for a pet.
void PetManager::parse_ZQCMD_SC_PET_LIST(const ZQCMD_SC_PET_LISTSC& list)
{
    toldPets.hear(list.pets, &PetGrid::grid_id);
    toldSouls.hear(list.souls, &PetSoul::pet_id);
    for (auto& stack : list.souls)
        takeSouls(stack);
    // With std::greater, true sorts before false. If calls need 30 souls, stacks of 45 and 30 come
    // before one of 29, whatever their classes. A stack without a soul row in the table counts as
    // too small.
    std::ranges::stable_sort(m_souls, std::greater(), [this](auto& stack) {
        auto* soul = getPetSoulInfoByPetID(int(stack.pet_id));
        return std::tuple(soul && stack.count >= soul->count(), classRank(int(stack.pet_id)), stack.count);
    });

    for (auto& pet : list.pets)
        takePet(pet);
    // The comparison with petFighting comes before the state itself, so the fighting pet leads
    // whatever number its state has. The other states follow from the highest number down.
    std::ranges::stable_sort(m_pets, std::greater(), [this](auto& pet) {
        return std::tuple(pet.state == petFighting, pet.state, classRank(pet.pet_id), pet.level);
    });
}

void PetManager::dropMissing()
{
    std::erase_if(m_pets, [](auto& pet) { return toldPets.lacks(pet.grid_id); });
    std::erase_if(m_souls, [](auto& stack) { return toldSouls.lacks(stack.pet_id); });
    // The fighting pet may have been among those just dropped.
    if (!getPetGridByGridID(m_fighting))
        m_fighting = -1;
}

// The count is a new total and not a difference, so nothing is added to the old stack.
void PetManager::takeSouls(const PetSoul& stack)
{
    if (stack.count > 0)
        replaceOrAppend(m_souls, stack, &PetSoul::pet_id);
    else
        std::erase_if(m_souls, [&](auto& owned) { return owned.pet_id == stack.pet_id; });
}

void PetManager::takePet(const PetGrid& pet)
{
    bool gone = pet.pet_id < 0;
    if (gone) {
        // The pet id no longer identifies the pet here, so the record is found by its grid.
        std::erase_if(m_pets, [&](auto& owned) { return owned.grid_id == pet.grid_id; });
    } else {
        auto& skills = replaceOrAppend(m_pets, pet, &PetGrid::grid_id).skills;
        // remove_if moves the used skills forward in their old order and returns the leftover
        // tail, which setsize cuts off. Ids 7, -1, 9 become 7, 9: the tail has one entry, and 3 -
        // 1 = 2 remain.
        auto emptySlots = std::ranges::remove_if(skills, [](auto& skill) { return skill.id < 0; });
        skills.setsize(size_t(skills.size()) - emptySlots.size());
    }
    // Works in either order when one list moves the fight from grid 3 to grid 5. If 3 comes first,
    // the id goes to -1 and then to 5. If 5 comes first, the record of 3 no longer matches
    // m_fighting and leaves it alone.
    if (!gone && pet.state == petFighting)
        m_fighting = int(pet.grid_id);
    else if (m_fighting == int(pet.grid_id))
        m_fighting = -1;
}

std::optional<PetProgress> PetManager::getPetProgress(int petId) const
{
    auto* pet = getPetGridByPetID(petId);
    auto* base = getPetInfoByID(petId);
    auto* level = pet && base ? getPetLevelUpInfoByLv(base->class_(), pet->level) : nullptr;
    if (!level)
        return {};
    // need_exp is a running total, so the previous level's row tells where this level starts. If
    // level 1 needs 100 and level 2 needs 250, a pet of level 2 with 160 has gained 60 of 150, or
    // 40 percent.
    auto* previous = pet->level > 0 ? getPetLevelUpInfoByLv(base->class_(), pet->level - 1) : nullptr;
    int64_t start = previous ? previous->need_exp() : 0;
    int64_t gained = pet->exp - start, needed = level->need_exp() - start;
    // If the table gives no positive difference, the percentage is taken of 100 instead, which
    // avoids a division by zero.
    return PetProgress { gained, needed, percentOf(gained, needed > 0 ? needed : 100) };
}

// Hardly ever true, because the table has more rows than a pet has levels: one for each level of each class. In
// practice, isPetUserMaxLv limits a pet's level.
bool PetManager::isPetMaxLv(int petId) const
{
    auto* pet = getPetGridByPetID(petId);
    return pet && pet->level >= table().lvup_size();
}

bool PetManager::isPetUserMaxLv(int petId) const
{
    auto* pet = getPetGridByPetID(petId);
    // The table has a row for each level of each class. Only the first row for the next level counts, so pets of all
    // classes need the same player level.
    auto* next = pet ? firstWith(table().lvup(), &pet::petLevelUp::level, pet->level + 1) : nullptr;
    // Also false if there's no row for a next level, so false alone doesn't tell which limit was
    // reached.
    return next && Character::Instance()->getLevel() >= next->need_user_lvl();
}

bool PetManager::canPetEvolution(int petId) const
{
    auto* pet = getPetGridByPetID(petId);
    auto* stack = getPetSoulByID(petId);
    auto* steps = getPetJinjieInfoByID(petId);
    // The stage counts from zero and is the position of the next step. With five steps, stage 5
    // has none left, and this check keeps it from being used as a position below.
    if (!pet || !stack || !steps || int64_t(pet->stage) >= steps->jinjie_level_size())
        return false;
    return stack->count >= steps->jinjie_level(int(pet->stage)).soul_num();
}

bool PetManager::mayOperate(int petId, int actionText) const
{
    bool may = isPetOperatable(petId);
    if (!may)
        tellAboutPet(StringManager::GetString(kTextNotWithThisPet) + StringManager::GetString(actionText));
    return may;
}

void PetManager::openScreen(unsigned viewId, int petId)
{
    // Stored before the popup opens, so that the id is in place when the screen needs it.
    setPetDetailParam({ petId });
    CGame::Instance()->ShowPopup(viewId);
}

void PetManager::onPetCall(int petId)
{
    // Passing this check also means that the table has a soul row for the pet, which is why the
    // look-up below uses its result without testing for null.
    if (!mayOperate(petId, kTextCall))
        return;
    // The player needs the level that the table lists for the pet whose id equals the soul's id. That may be another
    // pet than `petId`.
    auto* base = getPetInfoByID(getPetSoulInfoByPetID(petId)->id());
    if (!base)
        return;
    if (Character::Instance()->getLevel() < base->level())
        return tellAboutPet(StringManager::Format(kTextPetNeedsLevel, base->level()));
    DataPacketFactory::send_ZQCMD_CSC_PET_CALL(petId);
}

void PetManager::onPetUpgrade(int petId)
{
    if (mayOperate(petId, kTextLevelUp))
        openScreen(kPetUpgradeView, petId);
}

void PetManager::onEvolution(int petId)
{
    if (mayOperate(petId, kTextEvolve))
        openScreen(kPetEvolutionView, petId);
}

void PetManager::onPetReborn(int petId)
{
    auto* pet = getPetGridByPetID(petId);
    if (!mayOperate(petId, kTextRebirth) || !pet)
        return;
    if (pet->state == petFighting || pet->state == petGuarding)
        return tellAboutPet(kTextPetMustRest);
    openScreen(kPetRebirthView, petId);
}

bool PetManager::checkSilverShowTip(int price)
{
    if (Character::Instance()->getSilver() >= price)
        return true;
    // The dialog's buttons don't affect the result: the caller gets false either way and has to
    // give up the purchase.
    ZQTipManager::Instance()->ShowDialog({ .text = kTextTooLittleSilver,
        .left = { kTextToTheTower, [] { ButtonManager::Instance()->onClickBtn(kTowerFeature); } },
        .right = { kTextCancel } });
    return false;
}

void PetManager::returnFromPetList() const
{
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, m_listFrom == kPetsFromHome ? kHomeView : kFormationView);
}

bool PetManager::selectCell(int row) const
{
    // Read before the call, because the callback may itself clear or replace m_rowChosen.
    bool heard = bool(m_rowChosen);
    m_rowChosen(m_listType, row);
    return heard;
}

// Parts without an amount are left out, so the number of icons varies from none to two.
void PetManager::parseEvolutionCost(const pet::petJinJieInfo& step, int petId)
{
    m_returnItems.clear();
    if (step.item_id() > 0 && step.item_num() > 0)
        m_returnItems.push_back({ kIconItem, step.item_id(), step.item_num() });
    if (step.soul_num() > 0)
        m_returnItems.push_back({ kIconPetSoul, petId, step.soul_num() });
}

void PetManager::parse_ZQCMD_CSC_PET_REBORN_QUERY(const ZQCMD_CSC_PET_REBORN_QUERYSC& reply)
{
    constexpr int kItem = 2, kSouls = 16;
    m_rebornGrid = reply.grid_id;
    // Cleared before the pet is looked up, so an unknown grid leaves an empty list and not the
    // entries of an earlier preview or evolution.
    m_returnItems.clear();
    auto* pet = firstWith(m_pets, &PetGrid::grid_id, reply.grid_id);
    if (!pet)
        return;
    if (reply.souls > 0)
        m_returnItems.push_back({ kIconPetSoul, pet->pet_id, reply.souls });
    // Entries of other kinds are skipped. For souls, `id` takes the place of a pet id, as in the
    // entry above.
    for (auto [kind, id, count] : reply.items)
        if (kind == kItem || kind == kSouls)
            m_returnItems.push_back({ kind == kItem ? kIconItem : kIconPetSoul, int(id), int(count) });
}

const _stRebornItem* PetManager::getRebornRetItemByIdx(int position) const
{
    return atIndex(m_returnItems, position);
}

// Handlers for the server's replies. The replies don't contain the changed pets, which arrive in a separate list.

void PetManager::parse_ZQCMD_CSC_PET_CALL(const ZQCMD_CSC_PET_CALLSC& reply)
{
    if (reply.result != 0)
        return;
    refreshView(kPetsView);
    CGame::Instance()->ClosePopup(kPetDetailView);
}

void PetManager::parse_ZQCMD_CSC_PET_INFO(const ZQCMD_CSC_PET_INFOSC& reply)
{
    if (reply.result == 0)
        showOthersPet(reply.pet);
    // Shown whatever the result is, so a refusal can carry its reason.
    if (!reply.message.empty())
        tellAboutPet(std::string(reply.message));
}

void PetManager::parse_ZQCMD_CSC_PET_JINJIE(const ZQCMD_CSC_PET_JINJIESC& reply)
{
    if (reply.result != 0)
        return;
    expectPush(ZQCMD_SC_PET_LIST);
    celebrateOn(kPetEvolutionView);
}

void PetManager::parse_ZQCMD_CSC_PET_REBORN(const ZQCMD_CSC_PET_REBORNSC& reply)
{
    if (reply.result == 0)
        celebrateOn(kPetRebirthView);
}

// Takes only the result from the reply and finds the fighter in the stored records. When a list
// brings new states, takePet updates the id.
void PetManager::parse_ZQCMD_CSC_PET_SET_STATE(const ZQCMD_CSC_PET_SET_STATESC& reply)
{
    if (reply.result != 0)
        return;
    auto* fighter = firstWith(m_pets, &PetGrid::state, petFighting);
    m_fighting = fighter ? int(fighter->grid_id) : -1;
}

void PetManager::parse_ZQCMD_CSC_PET_LEVELUP(const ZQCMD_CSC_PET_LEVELUPSC& reply)
{
    if (reply.result != 0)
        return;
    withView<PetFeedingListener>(kPetUpgradeView, [](auto& view) {
        view.updateSourceList();
        view.playMixSucAni();
    });
}

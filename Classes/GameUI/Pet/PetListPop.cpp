/*
 * Ties each entry of the menu to an action on one pet. setPetState stores the pet's grid id, and
 * bindChoice looks the pet up again at the tap, because the list can change while the menu is
 * open. If the pet is gone, the tap only closes the menu.
 */
#include "GameUI/Pet/PetListPop.h"

#include "Base/GameSize.h"
#include "Base/TextIds.h"
#include "Model/pet.pb.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/pets/PetRequests.h"

#include <algorithm>

bool PetListPop::init()
{
    if (!loadScene("publish/pet/liebiao_cw_tip.ccbi"))
        return false;
    bind("elsewhere", &Screen::close);
    bindChoice("upgrade", [](auto& pet) { PetManager::Instance()->onPetUpgrade(pet.pet_id); });
    bindChoice("evolution", [](auto& pet) { PetManager::Instance()->onEvolution(pet.pet_id); });
    bindChoice("reborn", [](auto& pet) { PetManager::Instance()->onPetReborn(pet.pet_id); });
    return true;
}

void PetListPop::bindChoice(const std::string& button, const std::function<void(const CProto::PetGrid&)>& action)
{
    bind(button, [this, action] {
        if (auto* pet = PetManager::Instance()->getPetGridByGridID(m_gridId))
            action(*pet);
        close();
    });
}

void PetListPop::setPetState(const CProto::PetGrid& pet)
{
    using namespace CProto;
    m_gridId = int(pet.grid_id);
    auto* base = PetManager::Instance()->getPetInfoByID(pet.pet_id);
    scene()->setLableTTF("petname", base ? base->name() : "");
    scene()->fitChildWidth("petname", 170);
    // Offers the two states that the pet isn't in: fight and guard to an idle pet, rest and guard
    // to a fighting one, rest and fight to a guarding one.
    offerState(0, pet.state == petIdle ? petFighting : petIdle);
    offerState(1, pet.state == petGuarding ? petFighting : petGuarding);
}

void PetListPop::offerState(int button, int state)
{
    // The button's text, indexed by the state that the button selects.
    constexpr STR_CONST kOrders[] = { kTextPetRest, kTextPetFight, kTextPetGuard };
    scene()->setLableTTF(engine::format("str_state%d", button), kOrders[state]);
    bindChoice(engine::format("state%d", button),
        [state](auto& pet) { DataPacketFactory::send_ZQCMD_CSC_PET_SET_STATE(int(pet.grid_id), state); });
}

void PetListPop::setPopPos(engine::Point world)
{
    // The offsets put the menu to the right of the point and a little below it, and the clamps
    // keep it on the screen. A y of 100 gives 80, which is raised to 300.
    auto point = toNodeSpace(world);
    scene()->setChildPos("menu",
        { std::clamp(point.x + 200, 200.f, kGameSize.width - 200),
            std::clamp(point.y - 20, 300.f, kGameSize.height - 20) });
}

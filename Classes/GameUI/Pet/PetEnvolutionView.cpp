/*
 * Shows what a pet's next evolution brings and costs, and sends the request for it. Each refresh
 * looks up the pet, its base data and the table entry for its stage, and showStep runs only if all
 * three exist. showStep has the PetManager parse the cost, and the list inherited from
 * PetChangeView then draws it. After a success, two effects play until a timer removes them.
 */
#include "GameUI/Pet/PetEnvolutionView.h"

#include "Base/TextIds.h"
#include "Framework/PendingPushes.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ZQIconNode.h"
#include "Model/pet.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/pets/PetRequests.h"
#include "ModelManager/Power.h"
#include "network/protocol/ServerCommand.h"

using engine::format;

bool PetEnvolutionView::init()
{
    if (!loadChange("publish/pet/jinhua.ccbi"))
        return false;
    bind("do_evolution", &PetEnvolutionView::onEvolve);
    listenDebounced(
        { ZQCMD_CSC_USERINFO_SYN, ZQCMD_SC_USERBAG_SYN, ZQCMD_SC_PET_LIST, ZQCMD_CSC_PET_JINJIE }, &Screen::refresh);
    return true;
}

void PetEnvolutionView::refresh()
{
    updateMoney();
    showPet();
    auto* pet = ownPet();
    auto* info = petInfo();
    auto* steps = pet && info ? PetManager::Instance()->getPetJinjieInfoByID(pet->pet_id) : nullptr;
    // The entry at the current stage describes the step to the next one, so a pet at stage 2 uses
    // entry 2 and is offered +3. If there is no entry, the pet is at its last stage.
    auto* step = steps ? atIndex(steps->jinjie_level(), int(pet->stage)) : nullptr;
    for (auto* member : { "gains", "costs", "do_evolution" })
        scene()->setChildVisible(member, step);
    // The button stays off while a pet list is awaited, so that a tap can't act on a stage that is
    // about to change.
    scene()->setBtnEnable("do_evolution", !isPushPending(ZQCMD_SC_PET_LIST));
    scene()->setChildVisible("last_stage", pet && !step);
    scene()->setChildVisible("petjie", pet);
    if (step)
        showStep(*pet, *info, *step);
}

void PetEnvolutionView::showStep(const CProto::PetGrid& pet, const pet::petBase& info, const pet::petJinJieInfo& step)
{
    auto& file = *scene();
    // Comes before the reload, because the list takes its rows from the PetManager.
    PetManager::Instance()->parseEvolutionCost(step, pet.pet_id);
    reloadList("returntable");
    file.setLableBMFont("tojie", format("+%d", pet.stage + 1));
    file.setLableBMFont("limit_level", levelText(step.pet_lv_need()));
    Cost::markShort(file, "limit_level", pet.level < step.pet_lv_need());
    file.setLableTTF("label_cost", Cost::shortPriceText(step.silver_num()));
    Cost::markShort(file, "label_cost", Character::Instance()->getSilver() < step.silver_num());

    const int64_t growth = int64_t(step.target_growth_val()) - pet.growth;
    file.setLableTTF("addgrow", format("+%d", growth));
    for (int attribute = 0; attribute < kBaseAttributes; ++attribute) {
        // The rate is in ten-thousandths and counts once for each level above the first. With 50
        // more growth, a rate of 2000 and level 11, the gain is 50 * 2000 * 0.0001 * 10 = 100. At
        // level 1 it is 0.
        const double gain = double(growth) * numberAt(info.pet_basic_rate(), attribute) * 0.0001 * (pet.level - 1);
        file.setLableTTF(format("add%d", attribute), format("+%d", clampToInt(gain)));
    }
}

void PetEnvolutionView::setItemInfo(ZQIconNode& icon, const _stRebornItem& cost)
{
    icon.setContent(cost.kind, cost.id);
    Cost::show(*icon.getCCBNode(), "label_num", Thing { cost.kind, cost.id }.owned(), cost.count);
}

void PetEnvolutionView::onEvolve()
{
    if (auto* pet = ownPet())
        DataPacketFactory::send_ZQCMD_CSC_PET_JINJIE(int(pet->grid_id));
}

void PetEnvolutionView::playSucAnimation()
{
    fillPlaceholder(*scene(), "ani_node", ZQCCBNode::create("publish/pet/tx_jinhua.ccbi"));
    fillPlaceholder(*scene(), "ani_node2", ZQCCBNode::create("publish/pet/tx_jinhua_ball.ccbi"));
    ZQTipManager::Instance()->ShowAwardEffect(kTextEvolved, "");
    // A second success restarts the two seconds. Otherwise the first timer would cut the new
    // effects short.
    unschedule(&PetEnvolutionView::removeAniEff);
    scheduleOnce(&PetEnvolutionView::removeAniEff, 2);
}

void PetEnvolutionView::removeAniEff(float)
{
    node("ani_node").removeAllChildren();
    node("ani_node2").removeAllChildren();
}

/*
 * Takes a pet through rebirth in two exchanges with the server. Entering the screen asks what the
 * player would get back, and the reply fills the list if it is about this pet. The button sends
 * the rebirth itself, for valuable pets only after a question. When it succeeds, a short animation
 * plays, and then this screen and the details popup close.
 */
#include "GameUI/Pet/PetRebornView.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/UnlessChanged.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ZQIconNode.h"
#include "Model/pet.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/pets/PetRequests.h"
#include "network/protocol/ServerCommand.h"

bool PetRebornView::init()
{
    if (!loadChange("publish/pet/chongsheng.ccbi"))
        return false;
    scene()->setLableTTF("return_info", kTextCountingReturns);
    bind("button", &PetRebornView::onReborn);
    listen({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_CSC_PET_REBORN }, &PetRebornView::updateMoney);
    listen({ ZQCMD_CSC_PET_REBORN_QUERY }, &PetRebornView::updateReturnTable);
    assumeDoneOnReconnect(*this, { ZQCMD_CSC_PET_REBORN }, &Screen::close);
    return true;
}

void PetRebornView::onEnter()
{
    PetChangeView::onEnter();
    requestOnOpen(*this, [this] {
        if (auto* pet = ownPet())
            DataPacketFactory::send_ZQCMD_CSC_PET_REBORN_QUERY(int(pet->grid_id));
    });
}

void PetRebornView::refresh()
{
    showPet();
    showPrice();
    updateMoney();
}

void PetRebornView::showPrice()
{
    constexpr int kInGold = 2;
    auto* pet = ownPet();
    auto* info = petInfo();
    // The price depends on the pet's class and stage. If the pet or its base data is gone, there
    // is no price, and the screen shows 0 in silver.
    auto* price = pet && info ? PetManager::Instance()->getRebornCost(info->class_(), int(pet->stage)) : nullptr;
    const bool inGold = price && price->money_type() == kInGold;
    auto* player = Character::Instance();
    scene()->setSpriteFrame(
        "money_icon", engine::format("publish/Common/UI/common_m.plist#coin_%s.png", inGold ? "gold" : "silver"));
    Cost::showPrice(
        *scene(), "cost_silver", inGold ? player->getGold() : player->getSilver(), price ? price->money_num() : 0);
}

void PetRebornView::updateReturnTable()
{
    // A late reply can be about the pet that the player looked at before.
    if (auto* pet = ownPet(); !pet || int16_t(pet->grid_id) != PetManager::Instance()->getRebornGrid())
        return;
    scene()->setLableTTF("return_info", kTextYouGetBack);
    reloadList("returntable");
}

void PetRebornView::setItemInfo(ZQIconNode& icon, const _stRebornItem& item)
{
    icon.setContent(item.kind, item.id, item.count);
}

void PetRebornView::onReborn()
{
    constexpr int kValuableClass = 4;
    // Pets below class 4 start over without a question. A pet without base data takes this way
    // too, and sendRebornQuest still checks that the player owns it.
    if (auto* info = petInfo(); !info || info->class_() < kValuableClass)
        return sendRebornQuest();
    // The stage stands for the price, because the pet's class doesn't change. If the pet goes from
    // stage 2 to 3 while the question is open, the player's yes no longer fits and nothing is
    // sent. A pet that is gone counts as -1.
    auto price = [this] { return ownPet() ? ownPet()->stage : -1; };
    ask({ .text = kTextReallyStartPetOver,
        .left = { .text = kTextYes,
            .action = unlessChanged(price, [this] { sendRebornQuest(); }),
            .look = ButtonLook::Red },
        .right = { kTextCancel } });
}

void PetRebornView::sendRebornQuest()
{
    if (auto* pet = ownPet())
        DataPacketFactory::send_ZQCMD_CSC_PET_REBORN(int(pet->grid_id));
}

void PetRebornView::playSucAnimation()
{
    // Stops a second request during the animation. The button isn't turned on again, because the
    // screen closes afterwards.
    scene()->setBtnEnable("button", false);
    fillPlaceholder(*scene(), "node_ani", ZQCCBNode::create("publish/Common/Particles/texiao_hecheng_out.ccbi"));
    scheduleOnce(&PetRebornView::onAnimationOver, 1);
}

void PetRebornView::onAnimationOver(float)
{
    // Keeps this object alive until the function returns, even if close() drops the last other
    // reference.
    engine::Ref<PetRebornView> keep(this);
    close();
    CGame::Instance()->ClosePopup(kPetDetailView);
}

/*
 * Registers a function that resets what the managers remember about selected things, such as
 * seats, grid items, gifts and shop entries. Most values become -1, which is no index in a list;
 * the mail's receiver becomes 0. Calling spoilSelections() itself changes no manager: they are
 * fetched inside the function, when it runs.
 */
#include "walk/spoiler.h"

#include "Framework/ViewRegistry.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/cards/CardCollectManager.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/people/MailManager.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/TitleManager.h"
#include "ModelManager/trade/ShopManager.h"

void walk::spoilSelections()
{
    ViewRegistry::setAfterInit([] {
        auto* formation = BattleArrayManager::Instance();
        formation->setChangedSeat({ -1, -1 });
        formation->setBattleArrayCmpDlgType(-1, -1);
        auto* generals = GeneralManager::Instance();
        generals->setGeneralDetailData(-1);
        generals->setGenerallistType(kDetailFromElsewhere, kDetailOfGeneral);
        PetManager::Instance()->setPetDetailParam({});
        // Only the mode is set to -1. The other fields of this structure get their default values.
        InventoryManager::Instance()->setBagListData({ .mode = -1 });
        InventoryManager::Instance()->setStrengthenGridId(-1);
        EquipManager::Instance()->setcurEquipGridID(-1);
        MailManager::Instance()->setSendGuid(0);
        TitleManager::Instance()->setDefaultSelTitleID(-1);
        CardCollectManager::Instance()->setCardCollectDetailData(-1, -1);
        EmotionManager::Instance()->setOriGiftID(-1);
        auto* shop = ShopManager::Instance();
        shop->setSelectedStoreItem(-1);
        // The setter takes an enum, so -1 has to be cast.
        shop->setShareSceneType(SHARE_TYPE(-1));
        shop->setShareRank(-1);
        shop->setShareContent("");
    });
}

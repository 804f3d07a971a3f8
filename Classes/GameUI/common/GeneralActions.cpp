/*
 * Answers what the player can do with a general, and does it or shows a tip instead. Nothing is
 * stored here: the answers combine the general's table entry, the player's own data and the
 * formation. Callers check `isOffered` when they draw a button, and `isOpen` or `mayPractise` when
 * it's tapped. They call `choose` just before they open the next screen.
 */
#include "GameUI/common/GeneralActions.h"

#include "Base/TextIds.h"
#include "Framework/ZQTipManager.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/generals/GeneralRequests.h"
#include "ModelManager/Lookup.h"

bool GeneralActions::isOffered(FeatureId feature)
{
    return !ButtonManager::Instance()->isNeedHidden(feature);
}

bool GeneralActions::isOpen(FeatureId feature)
{
    return ButtonManager::Instance()->isOpened(feature, true);
}

std::string GeneralActions::dutyText(int general)
{
    auto* formation = BattleArrayManager::Instance();
    // The lookup gives null unless the formation names a general whom this one assists. The text
    // is then the assisted general's name, followed by the word for assisting.
    if (auto* assisted = GeneralManager::Instance()->getGeneralInfoByID(formation->isAnyGeneralsYuanhu(general)))
        return assisted->name() + StringManager::GetString(kTextAssist);
    return formation->isGeneralOnBattle(general) ? StringManager::GetString(kTextFighting) : "";
}

std::string GeneralActions::practiceText(int level)
{
    return level > 0 ? engine::format("+%d", level) : "";
}

int GeneralActions::soulsOwned(int general)
{
    auto* souls = GeneralManager::Instance()->getSoulDataByIndex(general);
    return souls ? souls->count() : 0;
}

int GeneralActions::soulsNeeded(int general)
{
    auto* generals = GeneralManager::Instance();
    auto* info = generals->getGeneralInfoByID(general);
    if (!info)
        return 0;
    auto* own = generals->getGeneralDataByID(general);
    if (!own)
        return int(info->summon_num());
    auto* ladder = generals->getPractiseInfo(info->practice_data_id());
    // The entry at the current level holds the price of the next step. Without a ladder or an
    // entry, the result is 0.
    auto* step = ladder ? atIndex(ladder->practice_level(), own->practice_level()) : nullptr;
    return step ? step->soul_num() : 0;
}

void GeneralActions::summon(int general)
{
    // Equal numbers suffice: with 80 of 80 souls the request goes out, with 79 the tip appears.
    if (soulsOwned(general) < soulsNeeded(general))
        ZQTipManager::Instance()->ShowCenterTip(kTextTooFewSouls, 3);
    else
        DataPacketFactory::SendSoulOp(general);
}

bool GeneralActions::mayPractise(int general)
{
    // `isOpen` has already shown its own tip, so none is added here.
    if (!isOpen(kPracticeFeature))
        return false;
    auto* info = GeneralManager::Instance()->getGeneralInfoByID(general);
    bool may = info && info->practice_data_id() != -1;
    if (!may)
        ZQTipManager::Instance()->ShowCenterTip(kTextCantPractise, 3);
    return may;
}

void GeneralActions::choose(int general, generalDetailType type, eGeneralDetailFrom from, generalDetailTab tab)
{
    auto* generals = GeneralManager::Instance();
    // For souls, the GeneralManager takes a position instead of an id. If the general's souls are
    // third in the list, 2 is stored.
    if (type == kDetailOfSoul)
        for (int position = 0; position < generals->getSoulCount(); ++position)
            if (generals->getSoulDataByArrayIndex(position)->containerindex() == general)
                return generals->setGeneralDetailData(position, kDetailOfSoul, from, tab);
    // If the player has none of the general's souls left, the details are about the general instead.
    generals->setGeneralDetailData(general, kDetailOfGeneral, from, tab);
}

#include "GameUI/common/GeneralCard.h"

#include "GameUI/common/Holders.h"
#include "GameUI/common/Marks.h"
#include "Model/general.pb.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Pictures.h"

namespace {

ZQCCBNode* createEmptyCard()
{
    auto* card = ZQCCBNode::create(Pictures::qualityCard(1));
    if (!card)
        return nullptr;
    card->setSprite("generalModel", GeneralManager::getGeneralDefaultImgFullPath());
    for (auto* member : { "icon_element", "btn_element", "stars" })
        card->setChildVisible(member, false);
    return card;
}

}

ZQCCBNode* GeneralCard::create(int generalId)
{
    if (generalId == kNobody)
        return createEmptyCard();
    auto* generals = GeneralManager::Instance();
    auto* info = generals->getGeneralInfoByID(generalId);
    auto frame = info ? Pictures::qualityCard(info->class_()) : "";
    auto* card = frame.empty() ? nullptr : ZQCCBNode::create(frame);
    if (!card)
        return nullptr;
    card->setSprite("generalModel", generals->getModelFullPath(generalId));
    card->setSprite("spt_dizuo", generals->getBottomFullPath(generalId));
    showElement(*card, "icon_element", info->element());
    return card;
}

ZQCCBNode* GeneralCard::show(ZQCCBNode& file, const std::string& holder, int generalId)
{
    return putIn(file, holder, create(generalId));
}

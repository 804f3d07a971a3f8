#include "GameUI/Pet/PetCard.h"

#include "Base/ZQStringTool.h"
#include "Extensions/ZQCCBNode.h"
#include "ModelManager/Elements.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/Pictures.h"

using engine::format;

namespace {

std::string withUnit(int number, STR_CONST unit)
{
    return format("%d%s", number, StringManager::GetString(unit));
}

// Some cards have it in one kind of label, some in the other.
void setAnyLabel(ZQCCBNode& card, const std::string& name, const std::string& text)
{
    card.setLableTTF(name, text);
    card.setLableBMFont(name, text);
}

void showPetsLife(ZQCCBNode& card, const TPetDetailShowData& pet, PETDETAILVIEWTYPE viewType)
{
    card.setLableBMFont("level", withUnit(pet.level, kTextLevel));
    bool onDuty = pet.state == CProto::petFighting || pet.state == CProto::petGuarding;
    card.setChildVisible("icon_state", onDuty);
    if (onDuty)
        card.setSpriteFrame("icon_state", pet.state == CProto::petFighting ? "b_canzhan.png" : "b_shouhu.png");
    PetCard::setPetExpProgress(&card, pet.petId, -1, viewType, false);
}

void showPetsSouls(ZQCCBNode& card, const TPetDetailShowData& pet)
{
    card.setLableBMFont("calllevel", withUnit(pet.callLevel, kTextLevel));
    setAnyLabel(card, "num", withUnit(pet.ownedSouls, STR_CONST(764)));
    card.setLableTTF("exp", pet.exp);
    card.setChildVisible("icon_state", false);
}

void showPetsRank(ZQCCBNode& card, const TPetDetailShowData& pet)
{
    card.setChildVisible("petjie", pet.stage > 0);
    setAnyLabel(card, "petjie", format("+%d", pet.stage));
    card.setChildVisible("starNode", pet.petClass > 0);
    if (pet.petClass > 0)
        for (int stars = 1; stars <= 5; ++stars)
            card.setChildVisible(format("star%d", stars), stars == pet.petClass);
}

void showPetsFigure(ZQCCBNode& card, const TPetDetailShowData& pet)
{
    auto* stand = card.FindNodeByName("node_model");
    if (!stand)
        return card.setSprite("model_icon", Pictures::card(pet.model));
    stand->removeAllChildren();
    if (auto* framed = PetCard::createPinzhiCard2CCB(pet.model, pet.petClass, pet.element))
        stand->addChild(framed);
}

}

void PetCard::setPetShowInfoByID(ZQCCBNode* card, int petId, PETDETAILVIEWTYPE viewType, petDetailType type)
{
    PetManager::Instance()->updateDetailDataByID(petId, viewType, type);
    setPetShowInfoByCache(card, viewType, type);
}

void PetCard::setPetShowInfoByCache(ZQCCBNode* card, PETDETAILVIEWTYPE viewType, petDetailType type)
{
    if (!card)
        return;
    auto& pet = PetManager::Instance()->getPetDetailViewData();
    if (type == kDetailOfPet)
        showPetsLife(*card, pet, viewType);
    else
        showPetsSouls(*card, pet);
    setAnyLabel(*card, "petname", pet.name);
    card->setLableBMFont("petshuname", ZQStringTool::GetPveLabelStr(pet.name));
    showPetsRank(*card, pet);
    showPetsFigure(*card, pet);
    card->setLableTTF("petgrow", pet.growth);
    card->setLableTTF("petzhanli", pet.battlePower);
    for (size_t attribute = 0; auto* label : { "pethp", "petattack", "petdef", "petspt", "petspeed" })
        card->setLableTTF(label, pet.attributes[attribute++]);
}

int PetCard::setPetExpProgress(ZQCCBNode* card, int petId, int start, PETDETAILVIEWTYPE viewType, bool levelUp)
{
    if (!card)
        return 0;
    if (viewType != kMyPet) {
        card->setChildVisible("expvalue", false);
        return 0;
    }
    auto progress = PetManager::Instance()->getPetProgress(petId);
    if (!progress)
        return 0;
    if (start < 0)
        card->setProgress("progress_exp", progress->percent);
    else
        card->runProgress("progress_exp", start, progress->percent, "", 0, levelUp);
    card->setLableBMFont("expvalue", format("%d/%d", progress->gained, progress->needed));
    return progress->percent;
}

ZQCCBNode* PetCard::createPinzhiCard2CCB(const std::string& model, int petClass, int element)
{
    auto file = Pictures::qualityCard(petClass);
    auto* card = file.empty() ? nullptr : ZQCCBNode::create(file);
    if (!card)
        return nullptr;
    card->setSprite("generalModel", Pictures::card(model));
    setIconElement(card, element);
    return card;
}

void PetCard::setIconElement(ZQCCBNode* card, int element)
{
    if (card && Elements::find(element))
        card->setSpriteFrame("icon_element", Elements::icon(element));
}

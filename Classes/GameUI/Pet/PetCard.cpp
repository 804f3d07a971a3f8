/*
 * Fills a card with the details of one pet, which it reads from the PetManager. setPetShowInfoByID
 * has the manager update these details and then continues with setPetShowInfoByCache, which does
 * the writing. The type decides whether level, state and experience or the number of souls are
 * shown; the remaining details are written in both cases. Text and visibility go through
 * writeOnCard and showOnCard, which pass over nodes that a card lacks, so differently built cards
 * can share this code.
 */
#include "GameUI/Pet/PetCard.h"

#include "Base/TextIds.h"
#include "engine/text/bitmap_label.h"
#include "Extensions/ZQCCBNode.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Marks.h"
#include "ModelManager/Elements.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/Pictures.h"

using engine::format;

namespace {

// Writes the text on the label with this name, which can be a Label or a BitmapLabel. Does nothing if the card has no
// such label.
void writeOnCard(ZQCCBNode& card, const std::string& name, const DisplayText& text)
{
    auto* label = card.optionalMember(name);
    if (engine::as<engine::BitmapLabel>(label))
        card.setLableBMFont(name, text);
    else if (label)
        card.setLableTTF(name, text);
}

// Shows or hides the node with this name. Returns false if the node is hidden now, or if the card has no such node.
bool showOnCard(ZQCCBNode& card, const std::string& name, bool visible)
{
    auto* member = card.optionalMember(name);
    if (member)
        member->setVisible(visible);
    return member && visible;
}

void showPetsLife(ZQCCBNode& card, const TPetDetailShowData& pet, PETDETAILVIEWTYPE viewType)
{
    writeOnCard(card, "level", levelText(pet.level));
    bool onDuty = pet.state == CProto::petFighting || pet.state == CProto::petGuarding;
    // For a pet that is neither fighting nor guarding, the icon is hidden and keeps its old
    // picture. The condition also keeps setSpriteFrame away from cards without the icon.
    if (showOnCard(card, "icon_state", onDuty))
        card.setSpriteFrame("icon_state", pet.state == CProto::petFighting ? "b_canzhan.png" : "b_shouhu.png");
    // The start of -1 sets the bar without animation.
    PetCard::setPetExpProgress(&card, pet.petId, -1, viewType, false);
}

void showPetsSouls(ZQCCBNode& card, const TPetDetailShowData& pet)
{
    writeOnCard(card, "calllevel", levelText(pet.callLevel));
    writeOnCard(card, "num", format("%d%s", pet.ownedSouls, StringManager::GetString(kTextTimes)));
    writeOnCard(card, "exp", pet.exp);
    // Souls have no state, so an icon left over from a pet shown earlier on this card has to go.
    showOnCard(card, "icon_state", false);
}

void showPetsRank(ZQCCBNode& card, const TPetDetailShowData& pet)
{
    showOnCard(card, "petjie", pet.stage > 0);
    writeOnCard(card, "petjie", format("+%d", pet.stage));
    showOnCard(card, "starNode", pet.petClass > 0);
    if (pet.petClass > 0)
        for (int stars = 1; stars <= 5; ++stars)
            showOnCard(card, format("star%d", stars), stars == pet.petClass);
}

void showPetsFigure(ZQCCBNode& card, const TPetDetailShowData& pet)
{
    if (auto* stand = card.optionalMember("node_model")) {
        // The card may have shown another pet before, whose figure would otherwise stay beneath
        // the new one.
        stand->removeAllChildren();
        if (auto* framed = PetCard::createPinzhiCard2CCB(pet.model, pet.petClass, pet.element))
            stand->addChild(framed);
    } else if (card.hasMember("model_icon")) {
        card.setSprite("model_icon", Pictures::card(pet.model));
    }
}

}

void PetCard::setPetShowInfoByID(ZQCCBNode* card, int petId, PETDETAILVIEWTYPE viewType, petDetailType type)
{
    // Has to come first, because the next call takes no id and shows whatever pet the manager
    // holds.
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
    writeOnCard(*card, "petname", pet.name);
    if (card->hasMember("petshuname"))
        showVerticalText(*card, "petshuname", pet.name);
    showPetsRank(*card, pet);
    showPetsFigure(*card, pet);
    writeOnCard(*card, "petgrow", pet.growth);
    writeOnCard(*card, "petzhanli", pet.battlePower);
    // The labels are in the order of pet.attributes, from pethp at index 0 to petspeed at index 4.
    // The index advances even if the card lacks a label, so the others still get their own values.
    for (size_t attribute = 0; auto* label : { "pethp", "petattack", "petdef", "petspt", "petspeed" })
        writeOnCard(*card, label, pet.attributes[attribute++]);
}

int PetCard::setPetExpProgress(ZQCCBNode* card, int petId, int start, PETDETAILVIEWTYPE viewType, bool levelUp)
{
    if (!card)
        return 0;
    // Progress is shown only for kMyPet. Other views hide the numbers and get 0, the same result
    // as for a missing card or missing progress.
    if (viewType != kMyPet) {
        showOnCard(*card, "expvalue", false);
        return 0;
    }
    auto progress = PetManager::Instance()->getPetProgress(petId);
    if (!progress)
        return 0;
    if (card->hasMember("progress_exp")) {
        if (start < 0)
            card->setProgress("progress_exp", progress->percent);
        else
            card->runProgress("progress_exp", start, progress->percent, "", 0, levelUp);
    }
    writeOnCard(*card, "expvalue", format("%d/%d", progress->gained, progress->needed));
    return progress->percent;
}

ZQCCBNode* PetCard::createPinzhiCard2CCB(const std::string& model, int petClass, int element)
{
    auto file = Pictures::qualityCard(petClass);
    // A class without a frame has an empty file name, and then no node is created.
    auto* card = file.empty() ? nullptr : ZQCCBNode::create(file);
    if (!card)
        return nullptr;
    card->setSprite("generalModel", Pictures::card(model));
    setIconElement(card, element);
    return card;
}

void PetCard::setIconElement(ZQCCBNode* card, int element)
{
    // For an unknown element, the icon stays as it is.
    if (card && Elements::find(element))
        card->setSpriteFrame("icon_element", markFrame(Elements::icon(element)));
}

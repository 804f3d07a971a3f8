/*
 * Builds generals' cards from scene files that are picked by the general's class, then fills in
 * pictures, element and texts from the GeneralManager. `show` puts the result of `create` into a
 * holder, and `showGrowth` can then add what depends on the player's progress. Cards of newly won
 * generals use a different set of scenes, and their flying lights are created separately.
 */
#include "GameUI/common/GeneralCard.h"

#include "Battle/render/effects/ShaderSprite.h"
#include "engine/action/actions.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "Model/general.pb.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Pictures.h"

using namespace engine;

namespace {

// Borrows the frame of class 1 and hides the element, its button and the stars, as there's no
// general to fill them from.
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

// Replaces the card's still picture by an animated one. A mask says which parts of the picture move.
void enliven(ZQCCBNode& card, int generalId)
{
    auto* generals = GeneralManager::Instance();
    auto* still = card.member("generalModel");
    auto* alive =
        ShaderSprite::create(generals->getModelFullPath(generalId), generals->getModelMaskFullPath(generalId));
    // If either picture is missing, the still one stays visible.
    if (!still || !alive)
        return;
    // Takes over position, anchor and scale, and joins the same parent below, so that the animated
    // picture lands exactly where the scene file puts the still one.
    alive->setPosition(still->getPosition());
    alive->setAnchorPoint(still->getAnchorPoint());
    alive->setScale(still->getScale());
    still->getParent()->addChild(alive);
    still->setVisible(false);
}

}

ZQCCBNode* GeneralCard::create(int generalId)
{
    if (generalId == kNobody)
        return createEmptyCard();
    auto* generals = GeneralManager::Instance();
    auto* info = generals->getGeneralInfoByID(generalId);
    // An unknown general gets an empty path and so no card. That's why `info` can be used without
    // a check after the early return.
    auto frame = info ? Pictures::qualityCard(info->class_()) : "";
    auto* card = frame.empty() ? nullptr : ZQCCBNode::create(frame);
    if (!card)
        return nullptr;
    enliven(*card, generalId);
    card->setSprite("spt_dizuo", generals->getBottomFullPath(generalId));
    showElement(*card, "icon_element", info->element());
    return card;
}

ZQCCBNode* GeneralCard::show(ZQCCBNode& file, const std::string& holder, int generalId)
{
    return fillPlaceholder(file, holder, create(generalId));
}

void GeneralCard::showGrowth(ZQCCBNode& card, int generalId)
{
    auto* generals = GeneralManager::Instance();
    auto* info = generals->getGeneralInfoByID(generalId);
    if (!info)
        return;
    card.setLableTTF("generalLevel", info->classlevel());
    card.setChildVisible("generalLevel", true);
    card.setSprite("spt_dizuo", generals->getBottomFullPath(generalId));
}

ZQCCBNode* GeneralCard::createWon(int generalId, int souls)
{
    auto* generals = GeneralManager::Instance();
    auto* info = generals->getGeneralInfoByID(generalId);
    // As in `create`, an empty word stands for an unknown general too, so `info` isn't null once
    // there's a card.
    auto word = info ? Pictures::qualityWord(info->class_()) : "";
    auto* card = word.empty() ? nullptr : ZQCCBNode::create(Pictures::commonScene("chouka_" + word));
    if (!card)
        return nullptr;
    showVerticalText(*card, "general_name", info->name());
    for (auto* figure : { "general_model", "general_fade" })
        card->setSprite(figure, generals->getModelFullPath(generalId));
    showElement(*card, "element_icon", info->element());
    card->setChildVisible("node_soul", souls > 0);
    card->setLableBMFont("soul_count", souls);
    return card;
}

void GeneralCard::flySouls(Node& target, float distance, float delay)
{
    for (int i = 0; i < 4; ++i) {
        auto* light = ZQCCBNode::create("publish/Common/Particles/texiao_1to2.ccbi");
        if (!light)
            return;
        // The four lights get the arcs 120, 60, 0 and -60, so their paths fan out. Their starting
        // points form a small grid, 30 points wide and 10 high.
        const float arc = 60 * float(2 - i);
        light->setPosition(distance + 30 * float(i % 2), 10 * float(i / 2));
        light->setRotation(135);
        // The lights start 0.3 seconds apart and fly for 0.4 seconds. The last one is gone 1.3
        // seconds after `delay`. Each removes itself, so the target doesn't collect used lights.
        light->runAction(Sequence::create(Delay::create(delay + 0.3f * float(i)),
            Spawn::create(
                BezierTo::create(0.4f, { { 0, 0 }, { 100, arc }, { 200, arc } }), RotateBy::create(0.4f, -90)),
            RemoveSelf::create()));
        target.addChild(light);
    }
}

void GeneralCard::showHead(ZQCCBNode& head, int generalId)
{
    auto* generals = GeneralManager::Instance();
    auto* info = generals->getGeneralInfoByID(generalId);
    // An id that the table lacks counts as an empty place: it gets element 0 and the default mark.
    showElement(head, "elementType", info ? info->element() : 0);
    if (info)
        head.setSprite("touxiangImg", generals->getFaceFullPath(generalId));
    else
        head.setSpriteFrame("touxiangImg", markFrame(GeneralManager::getTxDefaultkuangFullPath()));
}

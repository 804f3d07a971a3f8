/*
 * Shows one piece of equipment with its grade, progress and price, above the materials that can be
 * fed to it. init() settles which piece by its grid id, and refresh() looks it up again and hands
 * it to loadEquipData() for the card and to loadItemData() for the pages of icons. A tap on an
 * icon goes to onForgingBtn(), which notes the picture and its place and sends the request. The
 * outcome arrives in updateResult(), which starts the flight into the forge and then refreshes the
 * numbers.
 */
#include "GameUI/Workshop/ForgingSceen.h"

#include "Base/AudioManager.h"
#include "Base/TextIds.h"
#include "engine/action/actions.h"
#include "Framework/PendingPushes.h"
#include "Framework/ResultTip.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ThingIcon.h"
#include "Model/equip.pb.h"
#include "Model/inventory.pb.h"
#include "Model/item.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/Power.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/ThingRequests.h"
#include "network/protocol/ServerCommand.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int kGradeRose = 0, kProgressMade = 1; // values of `result` in the server's reply
constexpr Color kPriceInInk { 0x75, 0x34, 0x14 }, kPriceTooHigh { 0, 0, 255 };

// An attribute id that has no entry in kAttributeNames gives an empty name, so the text is then
// just the plus sign and the value.
std::string refinedValueText(const equip::equipinfo& info, int level, int grade)
{
    auto* name = atIndex(kAttributeNames, info.attrid());
    return format("%s+%d", name ? StringManager::GetString(*name) : "",
        EquipManager::Instance()->getAttrValue(info, level, grade));
}

// The number is padded to two digits: 1 loads "..._01.ccbi", the picture that flies. 2 and 3 are
// played in the forge, for mere progress and for a risen grade.
ZQCCBNode* forgeEffect(int number)
{
    return ZQCCBNode::create(format("publish/Common/Particles/texiao_zhuangbeilianqi_%02d.ccbi", number));
}

}

bool ForgingSceen::init()
{
    if (!loadScene("publish/Common/UI/zhuangbei_lianqi.ccbi"))
        return false;
    m_gridId = EquipManager::Instance()->getcurEquipGridID();
    bind("backbtn", &Screen::close);
    showRichText(*scene(), "label2", StringManager::GetString(kTextNothingToRefineWith));
    // These functions read m_materials when the pager calls them, so the pager has to be reloaded
    // after each change of that list.
    m_pages.setUp(*this,
        { .pager = "itempage",
            .ifEmpty = "empty",
            .count = [this] { return int(m_materials.size()); },
            .icon = [this](int i) { return iconOf(m_materials[size_t(i)]); } });
    listen({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_SC_USERBAG_SYN }, &Screen::refresh);
    listen({ ZQCMD_SC_HIGHLIGHT_TIP }, [this] { ResultTip::show(*this, ResultTip::ofServer()); });
    tellGuideOnEnter();
    return true;
}

std::string ForgingSceen::getGradeLevelStr(int grade)
{
    // The text ids of the numerals follow one another from kTextZero, so the grade is simply
    // added. The clamp keeps the sum within the numerals: 12 is shown as ten and -1 as zero.
    constexpr int kHighestNumeral = 10;
    return StringManager::GetString(kTextZero + std::clamp(grade, 0, kHighestNumeral))
        + StringManager::GetString(kTextGrade);
}

void ForgingSceen::refresh()
{
    scene()->setLableTTF("goldnum", Character::Instance()->getGoldString());
    scene()->setLableTTF("silvernum", Character::Instance()->getSilverString());
    auto* piece = InventoryManager::Instance()->getEquipDynamicDataByGridId(m_gridId);
    auto* info = piece ? EquipManager::Instance()->getEquipInfo(int(piece->itemid())) : nullptr;
    // Without the piece or its static data the card and the materials stay as they were. Gold and
    // silver have been updated by then.
    if (!info)
        return;
    loadEquipData(*piece, *info);
    loadItemData(int(info->type()));
}

void ForgingSceen::loadEquipData(const inventory::inventoryitem& piece, const equip::equipinfo& info)
{
    auto* equipment = EquipManager::Instance();
    auto& card = *scene();
    const int level = int(piece.equipsolidlevel()), grade = int(piece.equipgradelevel());
    card.setSprite("equipimg", Pictures::equipIcon(info.icon()));
    card.setLableBMFont("equipname", info.name());
    showOrHide(card, "equiplevel", level > 0 ? levelText(level) : "");

    auto* reached = equipment->getEquipGradeInfo(int(info.type()), int(info.quality()), grade);
    auto* next = equipment->getEquipGradeInfo(int(info.type()), int(info.quality()), grade + 1);
    // At the highest grade there is no next entry, so both columns describe the present grade. The
    // second value then stays visible only if that grade has added something.
    const int nextGrade = next ? grade + 1 : grade;
    card.setLableTTF("fromlevel", getGradeLevelStr(grade));
    card.setLableTTF("tolevel", getGradeLevelStr(nextGrade));
    card.setLableTTF("fromleveladdition", refinedValueText(info, level, grade));
    card.setLableTTF("toleveladdition", refinedValueText(info, level, nextGrade));
    card.setChildVisible("toleveladdition", next || (reached && reached->addvalue() > 0));

    const uint32_t progress = piece.equipgradespirit();
    // False as soon as the progress is full, for example 100 of 100, and also at the highest
    // grade. onForgingBtn() uses it to decide whether an empty stack may still be tapped.
    m_lacksProgress = next && progress < next->refinevalue();
    card.setProgress("equipprogress", equipment->getRefinePercent(info, grade, progress));
    showOrHide(card, "progressnum", next ? format("%d/%d", progress, next->refinevalue()) : "");
    const int64_t price = next ? next->money() : 0;
    card.setChildVisible("grp_cost", next);
    Cost::showPrice(card, "needsilver", price);
    card.setLableTTFColor("needsilver", price > Character::Instance()->getSilver() ? kPriceTooHigh : kPriceInInk);
}

void ForgingSceen::loadItemData(int equipType)
{
    auto* bag = InventoryManager::Instance();
    // The list is complete before the pager reloads. Stacks without static data are left out, so a
    // pager index is a position in m_materials and not in the bag.
    m_materials.clear();
    for (auto* stack : bag->getItemDynamicDataByEquipType(equipType))
        if (auto* info = bag->getItemStaticDataById(int(stack->itemid())))
            m_materials.push_back(
                { int(stack->gridid()), int(stack->overlap()), Pictures::goodsIcon(info->iconsmall()) });
    m_pages.reload();
}

Node* ForgingSceen::iconOf(const Material& material)
{
    auto* icon = ZQCCBNode::create("publish/Common/UI/pinzhikuang_all.ccbi");
    if (!icon)
        return nullptr;
    showThingPicture(*icon, "itemicon", material.icon);
    showThingCount(*icon, "num", material.count);
    // While a bag message is still awaited, the icon is built with a disabled button. The arrival
    // of that message calls refresh(), which reloads the pages.
    icon->setBtnEnable("forgingbtn", !isPushPending(ZQCMD_SC_USERBAG_SYN));
    // The closure holds its own copy of the material, so it stays valid when loadItemData() clears
    // the list. The position is worked out at the time of the tap, because the icon may have moved
    // since it was built.
    icon->bind(this, { { "forgingbtn", [=, this] { onForgingBtn(material, icon->toWorldSpace({})); } } });
    return icon;
}

void ForgingSceen::onForgingBtn(const Material& material, Point from)
{
    // An empty stack ends the tap only while progress is lacking. With full progress, the request
    // goes out even with a count of 0.
    if (material.count == 0 && m_lacksProgress)
        return;
    // Kept for flyIntoForge(), because updateResult() receives just the result and the grid id.
    m_fedIcon = material.icon;
    m_fedFrom = from;
    DataPacketFactory::SendEquipUpgrade(m_gridId, std::array { material.gridId }, std::array { 1 });
}

void ForgingSceen::updateResult(int result, int gridId)
{
    // A reply about another piece, or with a result other than these two, neither starts a flight
    // nor refreshes the screen.
    if (gridId != m_gridId || (result != kGradeRose && result != kProgressMade))
        return;
    flyIntoForge(result == kGradeRose);
    refresh();
}

// Each material has its own flying picture, because a player who taps quickly has several in the air.
void ForgingSceen::flyIntoForge(bool gradeRose)
{
    auto* flier = m_fedIcon.empty() ? nullptr : forgeEffect(1);
    if (!flier)
        return;
    auto& air = node("tmpnode");
    // Both ends are converted to the space of "tmpnode", the parent of the flying picture.
    // m_fedFrom is in world space.
    const Point from = air.toNodeSpace(m_fedFrom);
    const Point to = air.toNodeSpace(node("particlenode").toWorldSpace({}));
    // Half the horizontal distance, used for both axes, pushes the curve to the side. From (300,
    // 100) to (100, 400) the bend is (100, -100), so the control points are (400, 0) and (200,
    // 300). With equal x the bend is zero and the path is straight.
    const Point bend { (from.x - to.x) / 2, (to.x - from.x) / 2 };
    auto moveActionCallBack = [this, gradeRose] {
        fillPlaceholder(*scene(), "particlenode", forgeEffect(gradeRose ? 3 : 2));
        AudioManager::Instance()->PlayEffect(gradeRose ? "jhqhyxchengg" : "qianghua");
    };
    flier->setSprite("iconimg", m_fedIcon);
    flier->setPosition(from);
    // The effect in the forge and its sound start 0.1 + 0.8 + 0.3 = 1.2 seconds after the flight
    // is set up. RemoveSelf has to be last, since it takes away the node that runs the sequence.
    flier->runAction(Sequence::create(Delay::create(0.1f), BezierTo::create(0.8f, { to, from + bend, to + bend }),
        Delay::create(0.3f), Call::create(Callback<void()>(moveActionCallBack)), RemoveSelf::create()));
    air.addChild(flier);
}

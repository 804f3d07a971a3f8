/*
 * Raises the strength level of one piece of equipment. refresh() looks the piece up and stores its
 * level, limit and cost, which strengthen() checks before it sends the request. If the silver
 * suffices, an effect starts at once and sets m_busy, which blocks further requests. Result lines
 * that arrive while m_busy is set wait in m_resultPending until the effect ends. The server's
 * answer also ends the busy state.
 */
#include "GameUI/Workshop/EquipStrengthenScene.h"

#include "Base/AudioManager.h"
#include "Base/TextIds.h"
#include "engine/text/bitmap_label.h"
#include "Framework/PendingPushes.h"
#include "Framework/SysMsgManager.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/GreyOut.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "Model/equip.pb.h"
#include "Model/inventory.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/ThingRequests.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

constexpr int kResultLines = 4;

void setMsgInfo(ZQCCBNode& result, const std::string& label, const CProto::stHighlightMsgUnit& line)
{
    constexpr size_t kLongest = 254; // in bytes
    constexpr const char* kFonts[] = { "03", "01", "02" }; // indexed by resultstyle
    // Style 0 uses font 03, style 1 uses 01 and style 2 uses 02. For a style beyond the table, the
    // label keeps its font.
    if (line.resultstyle < std::size(kFonts))
        result.with<BitmapLabel>(label, [&](BitmapLabel& letters) {
            letters.setFontFile(format("publish/font/qianghua_jieguo_%s.fnt", kFonts[line.resultstyle]));
        });
    result.setLableBMFont(label, std::string(std::string_view(line.message).substr(0, kLongest)));
    result.fitChildWidth(label, 520);
}

}

bool EquipStrengthenScene::init()
{
    if (!loadScene("publish/Common/UI/zhuangbei_qianghua.ccbi"))
        return false;
    // Only the grid id is kept. The piece itself is looked up in each refresh(), because a bag
    // update may have changed it.
    m_gridId = InventoryManager::Instance()->getStrengthenGridId();
    bind("closebtn", &Screen::close);
    placeButton(
        "node_qianghua", kWideButton, kTextStrengthen, [this] { strengthen(false); }, ButtonLook::Gold);
    placeButton("node_zidongqianghua", kWideButton, kTextToTheLimit, [this] { strengthen(true); });
    listen({ ZQCMD_CSC_ITEM_OPER }, &EquipStrengthenScene::onAnswer);
    listen({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_SC_USERBAG_SYN }, &Screen::refresh);
    listen({ ZQCMD_SC_HIGHLIGHT_TIP }, &EquipStrengthenScene::onResultLines);
    tellGuideOnEnter();
    return true;
}

void EquipStrengthenScene::refresh()
{
    auto* equipment = EquipManager::Instance();
    auto* piece = InventoryManager::Instance()->getEquipDynamicDataByGridId(m_gridId);
    auto* info = piece ? equipment->getEquipInfo(int(piece->itemid())) : nullptr;
    // If the piece is gone, the screen and the stored level, limit and cost stay as they were.
    if (!info)
        return;
    auto& card = *scene();
    const int grade = int(piece->equipgradelevel());
    card.setSprite("sprite_equip_icon", Pictures::equipIcon(info->icon()));
    card.setLableBMFont("label_equip_name", info->name());
    card.setLableTTF("label_equip_duan", InventoryManager::getDuanString(grade));
    card.setChildVisible("sprite_equip_duanbg", grade > 0);
    showRating(card, "rating", int(info->quality2()));

    m_level = int(piece->equipsolidlevel());
    m_cap = equipment->getSolidLevelCap(*info);
    card.setLableTTF("label_equip_level", levelText(m_level));
    card.setLableTTF("label_level_before", levelText(m_level));
    card.setLableTTF("label_level_after", levelText(m_level + 1));
    card.setLableTTF("label_level_max", "(" + levelText(m_cap) + ")");
    Cost::markShort(card, "label_level_max", m_level >= m_cap);
    for (auto* holder : { "node_qianghua", "node_zidongqianghua" }) {
        auto& button = fileInPlaceholder(card, holder, kWideButton.path);
        // The buttons are off while a bag update is pending, because the level shown may be out of
        // date. The arrival of that update calls refresh() again.
        button.setBtnEnable(kWideButton.button, !isPushPending(ZQCMD_SC_USERBAG_SYN));
        if (m_level >= m_cap)
            greyOut(button, kWideButton);
    }

    // The value at another strength level, with the grade the piece has now.
    auto valueAt = [&](int level) {
        return EquipManager::getEquipAttrString(int(info->attrid()), equipment->getAttrValue(*info, level, grade));
    };
    const bool hasNext = equipment->getEquipSolidInfo(int(info->type()), int(info->quality()), m_level + 1);
    card.setLableTTF("label_equip_attr", valueAt(m_level));
    card.setLableTTF("label_solid_before", valueAt(m_level));
    // hasNext counts as 0 or 1. At level 20, the preview is for level 21 if that level has data,
    // otherwise it repeats the value of level 20.
    card.setLableTTF("label_solid_after", valueAt(m_level + hasNext));

    const int silver = Character::Instance()->getSilver();
    // The price of a single level, also when the player chooses to go to the limit.
    m_cost = equipment->getSolidCost(*info, m_level, m_level + 1);
    Cost::showPrice(card, "label_cost", m_cost);
    card.setLableTTF("label_silver", format("(%d)", silver));
    Cost::markShort(card, "label_silver", silver < m_cost);
}

// Sends the request even if the player has too little silver. The server then replies with what is missing.
void EquipStrengthenScene::strengthen(bool automatic)
{
    if (m_busy)
        return;
    if (m_level >= m_cap)
        return tip(kTextStrengthLimitReached);
    DataPacketFactory::SendEquipStrengthen(m_gridId, 1, automatic);
    // The effect doesn't wait for the answer. With too little silver it is left out, and m_busy
    // stays false, so the player can try again at once.
    if (Character::Instance()->getSilver() >= m_cost)
        showTexiao();
}

void EquipStrengthenScene::onAnswer()
{
    m_busy = false;
    // Zero means success. After a failure nothing has changed that would need drawing.
    if (InventoryManager::Instance()->getOperationresult().result == 0)
        refresh();
}

// Creates a new effect each time, because the one before may still be running.
void EquipStrengthenScene::showTexiao()
{
    auto* effect = ZQCCBNode::create("publish/Common/Particles/texiao_qianghuatexiao.ccbi");
    // Returns before m_busy is set, since without an effect no callback would clear it.
    if (!effect)
        return;
    m_busy = true;
    effect->setAnimationCompletedCallback(Callback(this, &EquipStrengthenScene::DoTexiaoEnd));
    effect->runAnimationByName("Default Timeline");
    node("node_texiao").addChild(effect);
    AudioManager::Instance()->PlayEffect("qianghua");
}

void EquipStrengthenScene::DoTexiaoEnd(ZQCCBNode* effect, const std::string&)
{
    m_busy = false;
    effect->removeFromParent();
    // Shows the lines that came in while the effect was playing.
    if (m_resultPending)
        showResult();
}

void EquipStrengthenScene::onResultLines()
{
    // Only a flag is kept, as showResult() reads the lines from the SysMsgManager itself.
    if (m_busy)
        m_resultPending = true;
    else
        showResult();
}

void EquipStrengthenScene::showResult()
{
    m_resultPending = false;
    auto* result =
        fillPlaceholder(*scene(), "node_result", ZQCCBNode::create("publish/Common/UI/jieguo_wenzi_donghua3h.ccbi"));
    if (!result)
        return;
    auto& lines = SysMsgManager::Instance()->getHightLightMsg();
    // Lines beyond the fourth are dropped. With two lines, the block is placed at -18 * (4 - 2) =
    // -36.
    const int shown = std::min(int(lines.size()), kResultLines);
    for (int i = 0; i < shown; ++i)
        setMsgInfo(*result, format("result%d", i + 1), lines[i]);
    // Centres the lines if there are fewer than kResultLines.
    result->setChildPosY("lines", -18 * float(kResultLines - shown));
    // The result removes itself when its animation ends.
    result->setAnimationCompletedCallback([](ZQCCBNode* played, const std::string&) { played->removeFromParent(); });
    result->runAnimationByName("Default Timeline");
    // The guide moves on only once the result is on the screen.
    if (GuideManager::Instance()->showId() == kStrengtheningGuide)
        tellGuide();
}

/*
 * Lets the player tick the materials for an upgrade. The selection lives in the SkillManager, not
 * in the rows: event_select() changes it there, and showMark() reads it back. Ticks therefore
 * survive scrolling, reloading and the reuse of cells. The upgrade screen finds the same selection
 * when goBack() opens it again.
 */
#include "GameUI/Skill/SkillMaterialScene.h"

#include "Base/TextIds.h"
#include "engine/text/bitmap_label.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Marks.h"
#include "GameUI/Skill/MaterialLook.h"
#include "ModelManager/skills/SkillManager.h"
#include "network/protocol/ServerCommand.h"

#include <algorithm>

bool SkillMaterialScene::init()
{
    auto* skills = SkillManager::Instance();
    if (!loadScene("publish/Common/UI/liebiao_bg_jn.ccbi"))
        return false;
    placeButton("skill_material_close", kDialogButton, kTextBack, &SkillMaterialScene::goBack, ButtonLook::Slate);
    if (skills->getSkillUpgradeData().kind == kSkillOfPet)
        scene()->setLableTTF("label_nomaterial", kTextNoTreats);
    // Called for its effect: it prepares the lists that the count and the rows below read.
    skills->getMaterialList();
    showList<MaterialCell>("skill_material_list",
        { .cellSize = { 606, 140 },
            .count = [skills] { return skills->getMaterialListCount(); },
            .fill =
                [skills](MaterialCell& cell, int row) {
                    // Rows continue from the skills into the items. With 5 skills, row 7 is past
                    // their end and becomes item 2.
                    auto& spare = skills->getMaterialList_skill();
                    auto* material = atIndex(spare, row);
                    if (material || (material = atIndex(skills->getMaterialList_item(), row - int(spare.size()))))
                        cell.setMaterialData(*material);
                },
            .unhighlighted = &MaterialCell::showMark,
            .ifEmpty = &node("label_nomaterial") });
    listenDebounced({ ZQCMD_SC_USERBAG_SYN, ZQCMD_CSC_SKILL_DATA }, &Screen::refresh);
    return true;
}

void SkillMaterialScene::refresh()
{
    SkillManager::Instance()->getMaterialList();
    reloadList("skill_material_list");
}

// Returns to the upgrade, which has closed for this list.
void SkillMaterialScene::goBack()
{
    close();
    CGame::Instance()->ShowPopup(kSkillUpgradeView);
}

bool MaterialCell::init()
{
    if (!loadScene("publish/Common/UI/liebiao_daoju_list.ccbi"))
        return false;
    bind("selectedbtn", &MaterialCell::event_select);
    // The button's highlight serves as the tick, and a touch changes the highlight too. When the
    // finger lifts outside, this restores it from the selection.
    bind("selectedbtn", &MaterialCell::showMark, engine::kTouchUpOutside);
    return true;
}

void MaterialCell::setMaterialData(const SkillMaterialData& material)
{
    // Keeps a copy, because refresh() may rebuild the list that `material` comes from.
    m_material = material;
    auto& row = *scene();
    auto look = MaterialLook::of(material);
    row.setVisible(look.has_value());
    if (!look)
        return;
    node<engine::BitmapLabel>("name_str").setFontFile(look->font);
    row.setLableBMFont("name_str", look->name);
    row.fitChildWidth("name_str", 270);
    row.setSprite("head_img", look->icon);
    row.setLableTTF("des_str", look->description);
    row.setLableTTF("time_str", look->wearer);
    row.setLableTTF("levelstr", StringManager::GetString(kTextMaterialExperience) + std::to_string(material.exp));
    showLevelMark(row, "num_node", look->level);
    showMark();
}

void MaterialCell::showMark()
{
    const bool picked = std::ranges::count(SkillManager::Instance()->getMaterialList_select(), m_material);
    node<engine::Control>("selectedbtn").setHighlighted(picked);
}

void MaterialCell::event_select()
{
    auto* skills = SkillManager::Instance();
    // A successful erase means that the material was ticked, so this tap removes it. The limit
    // applies only to additions, so a tick can still be removed when five are chosen.
    if (!skills->eraseSkillMaterialData(m_material)) {
        if (skills->getMaterialList_select().size() < SkillUpgrade::kMostMaterials)
            skills->addSkillMaterialData(m_material);
        else
            tip(kTextTooManyMaterials);
    }
    // Needed after a refusal too, because the tap may have changed the highlight.
    showMark();
}

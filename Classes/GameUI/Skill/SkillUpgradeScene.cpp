/*
 * Upgrades one skill with up to five materials and shows in advance what they bring. refresh()
 * redraws the screen from the SkillManager's selection and a new GrowingSkill. event_upgrade()
 * checks the silver and the selection, asks before waste or the use of valuable skills, and ends
 * in send_upgradeEvent(), which blocks further input. After a success, onAnswer() clears the
 * selection, and the buttons return when showResult() has finished. The selection outlives this
 * screen while the player visits the material list.
 */
#include "GameUI/Skill/SkillUpgradeScene.h"

#include "Base/AudioManager.h"
#include "Base/TextIds.h"
#include "engine/text/bitmap_label.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ResultTip.h"
#include "Framework/SysMsgManager.h"
#include "Framework/UnlessChanged.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/ExpBar.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ThingIcon.h"
#include "GameUI/Skill/GrowingSkill.h"
#include "GameUI/Skill/MaterialLook.h"
#include "GameUI/Skill/SkillMaterialScene.h"
#include "ModelManager/Character.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/pets/PetRequests.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "network/protocol/PetMessages.h"
#include "network/protocol/ServerCommand.h"
#include "network/protocol/SkillMessages.h"

using engine::format;

static SkillUpgrade::Materials chosenMaterials()
{
    // Returns a copy. unlessChanged() uses it to compare the selection at the time of the question
    // with the one at the time of the answer.
    return SkillManager::Instance()->getMaterialList_select();
}

void addSkillUpgrade()
{
    // The two screens open each other by id, so they're registered together.
    ViewRegistry::add<SkillUpgradeScene>(kSkillUpgradeView);
    ViewRegistry::add<SkillMaterialScene>(kSkillMaterialView);
}

bool SkillUpgradeScene::init()
{
    m_which = SkillManager::Instance()->getSkillUpgradeData();
    if (!loadScene("publish/Common/UI/jinengyanxi.ccbi"))
        return false;
    bind({ { "button_yanxi", &SkillUpgradeScene::event_upgrade }, { "button_auto", &SkillUpgradeScene::event_auto },
        { "backbtn", &SkillUpgradeScene::event_close } });
    for (int slot = 1; slot <= SkillUpgrade::kMostMaterials; ++slot)
        bind(format("material%d", slot), &SkillUpgradeScene::event_showMaterialList);
    // One upgrade can change the silver, the bag and the skill, so the messages are debounced to
    // avoid a redraw for each.
    listenDebounced({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_SC_USERBAG_SYN, ZQCMD_CSC_SKILL_DATA, ZQCMD_SC_USERGENERAL_FULLDATA,
                        ZQCMD_SC_PET_LIST },
        &Screen::refresh);
    listen({ ZQCMD_SC_RET_SKILL_LEVELUP, ZQCMD_SC_RET_PET_SKILL_LEVELUP }, &SkillUpgradeScene::onAnswer);
    listen({ ZQCMD_SC_HIGHLIGHT_TIP }, &SkillUpgradeScene::showResult);
    listen({ kBackInGame }, [this] { setBusy(false); });
    // If the connection breaks during a request, the answer may never come. The materials then
    // count as used and leave the selection.
    assumeDoneOnReconnect(*this,
        { CProto::ZQCMD_CS_ASK_SKILL_LEVELUPCS::GetCommandID(),
            CProto::ZQCMD_CS_ASK_PET_SKILL_LEVELUPCS::GetCommandID() },
        [] { SkillManager::Instance()->clearSkillMaterialData(); });
    schedule(&SkillUpgradeScene::blinkForecast, 0.3f);
    tellGuideOnEnter();
    return true;
}

void SkillUpgradeScene::refresh()
{
    // Comes first, so that the slots and the forecast below work with the current materials. If
    // the skill is gone, only the materials and the money are redrawn.
    SkillManager::Instance()->getMaterialList();
    showMaterialData();
    showMoney();
    if (auto skill = GrowingSkill::find(m_which)) {
        showSkillData(*skill);
        showExp(*skill);
        showForecast(*skill);
        showGains(*skill);
    }
}

void SkillUpgradeScene::showSkillData(const GrowingSkill& skill)
{
    scene()->setSprite("sprite_skill_icon", skill.icon);
    scene()->setLableBMFont("label_skill_name", skill.name);
    scene()->fitChildWidth("label_skill_name", 290);
    scene()->setLableBMFont("label_skill_level", levelText(skill.level));
}

void SkillUpgradeScene::showExp(const GrowingSkill& skill)
{
    // `m_bar` remembers what the bar last showed. The first call sets the bar directly. Later
    // calls animate it only if the level or the experience changed, so a refresh for another
    // reason doesn't disturb a running animation.
    auto before = std::exchange(m_bar, Shown { skill.level, skill.exp, skill.percent() });
    if (before && before->level == skill.level && before->exp == skill.exp)
        return;
    auto& bar = node("shuliandu_progress");
    bar.stopAllActions();
    // The last value marks a gained level. Going from 80 percent of level 3 to 10 percent of level
    // 4 is progress, although the percentage falls.
    if (before)
        bar.runAction(ExpBar::roll({ before->percent, skill.percent(), skill.level > before->level }, 0.5f));
    else
        scene()->setProgress("shuliandu_progress", skill.percent());
}

void SkillUpgradeScene::showForecast(const GrowingSkill& skill)
{
    const int more = SkillManager::Instance()->getSelectMatExp(), reached = skill.levelWith(more);
    scene()->setLableTTF("yuce_level", reached);
    // levelWith() returns less than the current level if the skill is above what the player's
    // level allows. At level 12 with an open level of 10 it gives 10, and the forecast is hidden.
    scene()->setChildVisible("node_shuliandu", !skill.isAtTop() && reached >= skill.level);
    // Both bars get the same value, because blinkForecast() shows them in turn. The percentage
    // refers to the current level, so it stays at 100 if the materials lead further.
    for (auto* bar : { "shuliandu_progress_di1", "shuliandu_progress_di2" })
        scene()->setProgress(bar, skill.percent(more));
    Cost::showPrice(*scene(), "label_cost", Character::Instance()->getSilver(), skill.priceOf(more));
}

// Shows two bars of different colours in turn.
void SkillUpgradeScene::blinkForecast(float)
{
    const bool first = node("shuliandu_progress_di1").isVisible();
    scene()->setChildVisible("shuliandu_progress_di1", !first);
    scene()->setChildVisible("shuliandu_progress_di2", first);
}

void SkillUpgradeScene::showGains(const GrowingSkill& skill)
{
    auto& file = *scene();
    file.setChildVisible("node_level", !skill.isAtTop());
    file.setChildVisible("top_level", skill.isAtTop());
    file.setLableTTF("level_before", skill.level);
    file.setLableTTF("level_after", skill.level + 1);
    // The nodes are numbered from 1. An empty gain hides its row, so both rows disappear at the
    // highest level.
    for (int row = 1; auto& gain : skill.gains) {
        file.setChildVisible(format("node_shuxing%d", row), gain.has_value());
        if (gain) {
            file.setLableBMFont(format("attr%d_type", row), gain->title);
            file.setLableTTF(format("attr%d_before", row), gain->before);
            file.setLableTTF(format("attr%d_after", row), gain->after);
        }
        ++row;
    }
}

void SkillUpgradeScene::showMaterialData()
{
    auto& file = *scene();
    for (int slot = 0; slot < SkillUpgrade::kMostMaterials; ++slot) {
        auto part = [slot](const char* name) { return format("material%d_%s", slot + 1, name); };
        // With two materials chosen, slots 3 to 5 find nothing and hide their parts, which may
        // still show an earlier selection. A material that no longer exists hides its slot in the
        // same way.
        auto* material = atIndex(SkillManager::Instance()->getMaterialList_select(), slot);
        auto look = material ? MaterialLook::of(*material) : std::nullopt;
        for (auto* name : { "icon", "name", "level" })
            file.setChildVisible(part(name), look.has_value());
        if (!look)
            continue;
        file.setSprite(part("icon"), look->icon);
        node<engine::BitmapLabel>(part("name")).setFontFile(look->font);
        showThingName(file, part("name"), look->name);
        showLevelMark(file, part("level"), look->level);
    }
}

void SkillUpgradeScene::showMoney()
{
    scene()->setLableTTF("label_gold", Character::Instance()->getGoldString());
    scene()->setLableTTF("label_silver", Character::Instance()->getSilverString());
}

// Returns whether the player can choose materials. If not, a tip says why, except while a request is pending.
bool SkillUpgradeScene::mayChoose() const
{
    if (m_which.kind == kAssistSkill)
        tip(kTextSkillNotUpgradable);
    // Tests `m_busy` first, so a pending request skips the second check and any tip from it.
    return !m_busy && SkillManager::Instance()->checkCurSkillUpgrade();
}

void SkillUpgradeScene::event_auto()
{
    auto* skills = SkillManager::Instance();
    if (!mayChoose())
        return;
    if (skills->getMaterialListCount() == 0)
        return tip(m_which.kind == kSkillOfPet ? kTextNoTreatsForSkill : kTextNoMaterials);
    // This changes the selection in the SkillManager without a server message, so the screen must
    // be redrawn here.
    skills->setSkillUpgradeDataAuto();
    refresh();
}

void SkillUpgradeScene::event_showMaterialList()
{
    if (!mayChoose())
        return;
    // Unlike event_close(), this keeps the selection, because the material list goes on with it.
    close();
    CGame::Instance()->ShowPopup(kSkillMaterialView);
}

void SkillUpgradeScene::event_close()
{
    InventoryManager::Instance()->setBagListData({ BagListData::kOwnBag, kNoCell, kBagSkills });
    // Without this, the materials would still be selected when the next skill is opened.
    SkillManager::Instance()->clearSkillMaterialData();
    close();
}

void SkillUpgradeScene::event_upgrade()
{
    auto* skills = SkillManager::Instance();
    auto skill = GrowingSkill::find(m_which);
    // The order matters. Taps during a request end here without a tip, and the skill is known to
    // exist before its price is calculated. With nothing chosen the price is 0, so the request for
    // materials below can still appear.
    if (m_busy || !skill || !PetManager::checkSilverShowTip(skill->priceOf(skills->getSelectMatExp())) || !mayChoose())
        return;
    // Opens one dialog at most. Wasted experience is asked about first, and handleOverCheck()
    // continues with the question about valuable skills. Each confirmation applies only to the
    // selection that the player was asked about.
    if (skills->getMaterialList_select().empty())
        tip(m_which.kind == kSkillOfPet ? kTextChooseTreats : kTextChooseMaterials);
    else if (skills->checkCurSklUpOver(skill->whose))
        confirm(kTextReallyWasteExperience, unlessChanged(chosenMaterials, [this] { handleOverCheck(); }));
    else if (skills->checkSelectMatGrade())
        showHightGradWarn();
    else
        send_upgradeEvent();
}

// Called by a dialog. That dialog must close before the next one can open, so the next one opens a moment later.
void SkillUpgradeScene::handleOverCheck()
{
    if (SkillManager::Instance()->checkSelectMatGrade())
        scheduleOnce(&SkillUpgradeScene::showHightGradWarn, 0.2f);
    else
        send_upgradeEvent();
}

// The unused parameter lets scheduleOnce() call this too.
void SkillUpgradeScene::showHightGradWarn(float)
{
    confirm(kTextReallyUseValuableSkill, unlessChanged(chosenMaterials, [this] { send_upgradeEvent(); }));
}

void SkillUpgradeScene::send_upgradeEvent()
{
    // The skill may have disappeared while a dialog was open.
    if (!GrowingSkill::find(m_which))
        return;
    namespace requests = DataPacketFactory;
    // The pet can be dereferenced without a check, because find() has just succeeded and does so
    // only if the pet exists. A pet's request names its grid, a general's names the owner's id.
    if (m_which.kind == kSkillOfPet)
        requests::send_ZQCMD_SC_RET_PET_SKILL_LEVELUP(
            m_which.skillIndex, int(PetManager::Instance()->getPetGridByPetID(m_which.ownerId)->grid_id));
    else
        requests::SendSkillUpradeData(m_which.skillIndex, m_which.ownerId);
    setBusy(true);
}

void SkillUpgradeScene::onAnswer()
{
    auto* skills = SkillManager::Instance();
    // Any result but 1 is a failure. The selection stays, so the player can try again.
    if (skills->getSkillUpgradeResult().result != 1)
        return setBusy(false);
    AudioManager::Instance()->PlayEffect("yaoyuesuc");
    if (auto* effect = ZQCCBNode::create("publish/Common/Particles/texiao_yanxi.ccbi")) {
        // The effect removes itself when its animation ends, so repeated upgrades don't pile up
        // nodes. The callback is set before the animation starts.
        effect->setAnimationCompletedCallback(
            [](ZQCCBNode* played, const std::string&) { played->removeFromParent(); });
        fillPlaceholder(*scene(), "upgrade_animation", effect)->runAnimationByName("Default Timeline");
    }
    // Cleared before refresh(), so the slots are drawn empty and the forecast falls back to the
    // current level. The buttons stay disabled here, because showResult() enables them.
    skills->clearSkillMaterialData();
    refresh();
}

void SkillUpgradeScene::showResult()
{
    auto* result = ResultTip::ofServer();
    // Without a result there's no tip whose end could enable the buttons, so it happens here.
    if (!result)
        return setBusy(false);
    // The first message alone decides the outcome. If there's none, showOutcome() gets false.
    auto* first = atIndex(SysMsgManager::Instance()->getHightLightMsg(), 0);
    result->showOutcome(first && first->line == 0 && first->resultstyle == 1);
    ResultTip::show(*this, result, [this] { setBusy(false); });
}

void SkillUpgradeScene::setBusy(bool busy)
{
    // The slots keep reacting to taps, so mayChoose() relies on this flag, not on the disabled
    // buttons.
    m_busy = busy;
    scene()->setBtnEnable("button_auto", !busy);
    scene()->setBtnEnable("button_yanxi", !busy);
}

/*
 * Fills one row of a list with a general or a general's souls, and runs the actions of its
 * buttons. The setters store what to show and call `reload`, which fills the row anew from the
 * managers and also runs when the server sends generals' data. The kind of list and the type
 * decide together which caption and handler the single action button gets. Handlers that open
 * another screen first leave the general in the GeneralManager, where that screen finds it.
 */
#include "GameUI/common/GeneralCell.h"

#include "Base/TextIds.h"
#include "Extensions/ZQText.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/GreyOut.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/generals/YuanManager.h"
#include "ModelManager/ListManager.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/skills/SkillManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

bool GeneralCell::init()
{
    if (!loadScene("publish/Common/UI/liebiao_wujiang_list.ccbi"))
        return false;
    bind("head_btn", &GeneralCell::onShowGeneral);
    m_train = &placeButton("train_btn", kRowButton, kTextTrain, &GeneralCell::onTrainGeneral);
    // Lets touches pass through the button, so that a drag that begins on it can still reach the
    // list.
    m_train->setBtnSwallEvent(kRowButton.button, false);
    listen({ ZQCMD_SC_USERGENERAL_FULLDATA }, &GeneralCell::reload);
    return true;
}

void GeneralCell::setGeneralInfo(int generalId, eGeneralDetailFrom list, FormationSeat seat)
{
    m_seat = seat;
    m_generalId = generalId;
    m_type = kDetailOfGeneral;
    m_list = list;
    reload();
}

void GeneralCell::setYuanInfo(int soulPosition, eGeneralDetailFrom list)
{
    auto* souls = GeneralManager::Instance()->getSoulDataByArrayIndex(soulPosition);
    // Only the id is kept, because positions can change. Without souls at this position the id
    // becomes -1, and `reload` hides the row.
    m_generalId = souls ? souls->containerindex() : -1;
    m_type = kDetailOfSoul;
    m_list = list;
    reload();
}

void GeneralCell::reload()
{
    auto* info = GeneralManager::Instance()->getGeneralInfoByID(m_generalId);
    // Hides the scene but keeps the cell, so the row can appear again as soon as its id has a
    // table entry.
    scene()->setVisible(info);
    if (!info)
        return;
    // Must come first: it hides the optional parts, and the functions below show those that apply.
    showIdentity(*info);
    if (m_type == kDetailOfSoul)
        showSouls();
    else
        showGeneral();
    constexpr float kAlone = 70, kBelowTraining = 38, kAboveSkill = 82;
    // Depends on what the functions above have made visible. The action button is at 38 if the
    // training button is shown, at 82 if only the assist's skill is, and at 70 otherwise.
    scene()->setChildPosY("teach_btn",
        node("train_btn").isVisible()           ? kBelowTraining
            : node("skillRichNode").isVisible() ? kAboveSkill
                                                : kAlone);
    updateNoticeTag();
}

void GeneralCell::showIdentity(const general::generalinfo& info)
{
    auto& row = *scene();
    row.setSprite("head_img", GeneralManager::Instance()->getFaceFullPath(m_generalId));
    row.setLableTTF("name_str", info.name());
    row.fitChildWidth("name_str", 160);
    // Runs after the name has been fitted to 160 points, because the practice level is placed by
    // the name.
    placeBehind(row, "chong_num", "name_str");
    showElement(row, "prop_type", info.element());
    showRating(row, "rating", info.classlevel());
    // A row can be filled again for another general, whose data may not call for these parts.
    for (auto* member : { "chong_num", "state_str", "skillRichNode", "train_btn" })
        row.setChildVisible(member, false);
}

void GeneralCell::showGeneral()
{
    using namespace GeneralActions;
    auto& row = *scene();
    // Null if the player doesn't have the general. Level and combat power then show as 0, and the
    // buttons stay hidden.
    auto* own = GeneralManager::Instance()->getGeneralDataByID(m_generalId);
    showLevelMark(row, "num_node", own ? own->level() : 0);
    row.setLableTTF("zhanliLabel", kTextCombatPower);
    row.setLableTTF("fight_num", own ? own->combat_power() : 0);
    showOrHide(row, "state_str", dutyText(m_generalId));
    row.fitChildWidth("state_str", m_list == kDetailFromFormation ? 128 : 300); // leaves room for the assist's skill
    // For an assist's seat, the skill is shown instead of the practice level.
    if (own && m_list == kDetailFromFormation && m_seat.role == kAssistGeneral)
        showAssistSkill(own->assist_skill().id());
    else if (own)
        showOrHide(row, "chong_num", practiceText(own->practice_level()));

    if (m_list == kDetailFromFormation)
        return offer(kTextChoose, &GeneralCell::onChangeGeneral, own);
    if (m_list == kDetailFromSelection)
        return offer(kTextChoose, &GeneralCell::onCommonList, own);
    row.setChildVisible("train_btn", own && isOffered(kTrainingFeature));
    offer(kTextPractice, &GeneralCell::onXiulianGeneral, own && isOffered(kPracticeFeature));
}

void GeneralCell::showAssistSkill(int skillId)
{
    auto* skill = SkillManager::Instance()->getSkillInfoById(skillId);
    if (!skill)
        return;
    auto* text = ZQText::Create(StringManager::Format(kTextAssistsWith, skill->name(), skillId), 640, 20, -1);
    text->setPosition(10, 28);
    fillPlaceholder(*scene(), "skill_text", text);
    scene()->setChildVisible("skillRichNode", true);
}

void GeneralCell::showSouls()
{
    using namespace GeneralActions;
    auto& row = *scene();
    const bool owned = GeneralManager::Instance()->getGeneralDataByID(m_generalId);
    const int souls = soulsOwned(m_generalId), needed = soulsNeeded(m_generalId);
    // False only if the player has the general and there's no next practice level to collect for.
    // With 30 souls the row then shows "30", but "30/80" while 80 are needed.
    const bool hasGoal = !owned || needed > 0;
    showLevelMark(row, "num_node", 0, true);
    row.setLableTTF("zhanliLabel", hasGoal ? kTextSoulsCollected : kTextSoulsOwned);
    row.setLableTTF("fight_num", hasGoal ? format("%d/%d", souls, needed) : format("%d", souls));
    if (owned)
        return offer(kTextPractice, &GeneralCell::onXiulianGeneral, isOffered(kPracticeFeature), ButtonLook::Jade);

    const bool enough = souls >= needed;
    // Copies the id, so the handler doesn't depend on the row's later content.
    auto onJuhunGeneral = [id = m_generalId] { summon(id); };
    offer(kTextSummon, onJuhunGeneral, isOffered(kSummoningFeature));
    // Has to follow `offer`, which sets `m_action` and the button's normal look. The grey button
    // still takes taps, and `summon` answers them with a tip.
    if (!enough)
        greyOut(*m_action, kRowButton);
    // Sets the notice only if it isn't there yet, since `reload` can run many times while there
    // are enough souls.
    if (auto* notices = NoticeManager::Instance(); enough && !notices->getNoticeByType(kSummonGeneral))
        notices->setNoticeByType(kSummonGeneral, true);
}

void GeneralCell::offer(STR_CONST caption, const Handler::OnPress& action, bool visible, ButtonLook look)
{
    // All kinds of list share this one button, so the latest call decides what a tap does. It's
    // placed even if it will be hidden, so `m_action` is set either way.
    m_action = &placeButton("teach_btn", kRowButton, caption, action, look);
    m_action->setBtnSwallEvent(kRowButton.button, false);
    scene()->setChildVisible("teach_btn", visible);
}

void GeneralCell::updateNoticeTag()
{
    auto* generals = GeneralManager::Instance();
    scene()->setChildVisible("action_tip",
        m_type == kDetailOfSoul ? generals->canSummon(m_generalId) : generals->canBattleGeneralPractise(m_generalId));
}

void GeneralCell::unHighlight()
{
    node<Control>("head_btn").setHighlighted(false);
    // Both are weak references and can be empty; `m_action` is until the first call of `offer`.
    for (auto& file : { m_train, m_action })
        if (file)
            file->with<Control>(kRowButton.button, [](Control& button) { button.setHighlighted(false); });
}

// In lists from which the player chooses a general, the details open without the buttons that lead to other screens.
void GeneralCell::onShowGeneral()
{
    auto* generals = GeneralManager::Instance();
    if (m_list == kDetailFromList) {
        GeneralActions::choose(m_generalId, m_type);
        return generals->showMyGeneralDetailView();
    }
    generals->setGeneralDetailData(m_generalId, m_type, m_list == kDetailFromFormation ? m_list : kDetailFromElsewhere);
    generals->showGeneralOriginDetailView();
}

void GeneralCell::onTrainGeneral()
{
    if (!GeneralActions::isOpen(kTrainingFeature))
        return;
    // Training concerns the general, so the type is fixed here instead of taken from the row.
    GeneralActions::choose(m_generalId, kDetailOfGeneral);
    YuanManager::Instance()->setFrom(kCultivatedFromList);
    CGame::Instance()->ShowPopup(kTrainingView);
}

void GeneralCell::onXiulianGeneral()
{
    if (!GeneralActions::mayPractise(m_generalId))
        return;
    GeneralActions::choose(m_generalId, m_type);
    CGame::Instance()->ShowPopup(kPracticeView);
}

void GeneralCell::onChangeGeneral()
{
    auto* formation = BattleArrayManager::Instance();
    // The request below carries only the column and the id, so the whole seat, including its role,
    // is left with the manager first.
    formation->setChangedSeat(m_seat);
    formation->sendChangeGeneral(m_seat.column, m_generalId);
}

void GeneralCell::onCommonList()
{
    // Comes before the popup closes, because closing it may destroy this row and `m_generalId`
    // with it.
    ListManager::Instance()->selectCell(m_generalId);
    CGame::Instance()->ClosePopup(kSelectionView);
}

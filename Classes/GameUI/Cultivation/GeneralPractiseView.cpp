/*
 * Runs the practice screen, whose two tabs share one confirm button. The chosen tab is kept in the
 * YuanManager, not here, and practise() leaves it to that manager to send the request. refresh()
 * reads the general's data and the practice tables, sets m_full and m_atUpperLimit, and ends with
 * showTab(), which turns these flags into visible nodes and the state of the button. The server's
 * result comes back through showCCBResult(), which plays the effects and describes the bonuses.
 */
#include "GameUI/Cultivation/GeneralPractiseView.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/PendingPushes.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/GeneralActions.h"
#include "GameUI/common/Placeholders.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/Power.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

// Returns the practice step that leads to `level`, or null if there's none. The first step leads to level 1.
const general::practicelevelinfo* practiceStepTo(const general::generalinfo& info, int level)
{
    auto* ladder = GeneralManager::Instance()->getPractiseInfo(info.practice_data_id());
    // Level 1 is at index 0. Level 0 gives index -1, so this relies on atIndex() returning null
    // outside the list.
    return ladder ? atIndex(ladder->practice_level(), level - 1) : nullptr;
}

int64_t basicAttribute(const general::generaldata& own, int attribute)
{
    // Attributes missing from the general's data count as 0. Only the upper end is checked, so
    // `attribute` must not be negative.
    return attribute < own.attr_basic_size() ? own.attr_basic(attribute) : 0;
}

int64_t practiceGain(const general::generalinfo& info, const general::generaldata& own,
    const general::practicelevelinfo& step, int attribute)
{
    if (attribute >= info.basic_rate_size())
        return 0;
    // Calculated in double, so a target below the present growth gives a negative difference.
    const double growth = double(step.target_growth_val()) - own.practice_growth_value();
    // Rates are in ten-thousandths, and growth counts once per level above the first. With a
    // growth difference of 10, a rate of 5000 and level 11, the gain is 10 * 0.5 * 10 = 50. The
    // step's fixed bonus is added only to the attribute it names.
    return clampToInt(growth * (info.basic_rate(attribute) * 0.0001) * (own.level() - 1.0))
        + int64_t(step.add_attr_type() == attribute ? step.add_attr_val() : 0);
}

}

bool GeneralPractiseView::init()
{
    // The order matters: showCard() needs the general's id, which initCultivation() sets up.
    if (!initCultivation("publish/Common/UI/huoban_xiulian_first.ccbi", 0.5f) || !showCard(kPortrait, generalId()))
        return false;
    // The YuanManager outlives the screen, so the tab from an earlier visit has to be reset.
    YuanManager::Instance()->setIsRebuild(false);
    bindWhenFresh("btn_ok", [this] { practise(); });
    bindWhenFresh("btn_quit", [this] { onClickQuitBtn(); });
    bindWhenFresh(
        "ball_btn_normal", [this] { selectTab(false); }, kTouchDown);
    bindWhenFresh("ball_btn_special", [this] { selectTab(true); });
    bindWhenFresh("normal_item_icon_02", [this] { onClickFace(); });
    return true;
}

void GeneralPractiseView::bindWhenFresh(const std::string& button, const std::function<void()>& action, int events)
{
    // The check runs at each tap, not when the button is bound. `action` is captured as a copy,
    // because the parameter is a reference.
    auto unlessPending = [=, this] {
        if (!isRefreshPending())
            action();
    };
    bind(button, unlessPending, events);
}

void GeneralPractiseView::onEnter()
{
    CultivationView::onEnter();
    // During this guide the origin is set to the campaign, however the screen was opened.
    if (GuideManager::Instance()->ForceGuideProgress() == kPracticeGuide)
        YuanManager::Instance()->setFrom(kCultivatedFromCampaign);
}

void GeneralPractiseView::refresh()
{
    // Comes before the early return, so the money is updated even if the general's data is
    // missing.
    showPurse();
    auto* info = GeneralManager::Instance()->getGeneralInfoByID(generalId());
    auto* own = GeneralManager::Instance()->getGeneralDataByID(generalId());
    if (!info || !own)
        return;
    const int level = own->practice_level();
    showLevels(kPortrait, generalId());
    for (int i = 0; auto* label : kAttributeLabels)
        getLabel(label, basicAttribute(*own, i++));
    getLabelBM("practise_value_from", format("+%d", level));
    for (auto* label : { "grow_value_from", "grow_value_rebuild" })
        getLabel(label, own->practice_growth_value());
    // At practice level 0 no step has been reached yet, so there's no growth range to draw from.
    scene()->setChildVisible("node_rebuild", level != 0);
    showRebuilding(*info, *own);

    // There's no next step at the global limit or at the end of the general's table. With a limit
    // of 20, level 19 still offers the step to 20, and level 20 offers none.
    auto* next = level < GlobalManager::Instance()->getPractiseLimitLv() ? practiceStepTo(*info, level + 1) : nullptr;
    m_full = !next;
    if (next)
        showNextStep(*info, *own, *next);
    // Comes last because it reads m_full and m_atUpperLimit, which are set above.
    showTab();
}

void GeneralPractiseView::showRebuilding(const general::generalinfo& info, const general::generaldata& own)
{
    auto* table = GeneralManager::Instance()->getPractiseRebuildInfo(info.practice_rebuild_data_id());
    auto* terms = table ? atIndex(table->rebuild_level(), own.practice_level() - 1) : nullptr;
    // Also resets the flag to false when there are no terms, so an old limit can't keep the button
    // disabled.
    m_atUpperLimit = terms && terms->upper_limit() == int(own.practice_growth_value());
    scene()->setChildVisible("limited", m_atUpperLimit);
    if (!terms)
        return;
    Cost::showPrice(*scene(), "special_gold_cost", terms->silver_num());
    showItem("special", "grp_itm_num_r", table->item_id(), terms->item_num());
    // The range runs from the target growth of the level already reached to the upper limit, for
    // example "30~45".
    if (auto* reached = practiceStepTo(info, own.practice_level()))
        getLabel("rebuild_range", format("%d~%d", reached->target_growth_val(), terms->upper_limit()));
}

void GeneralPractiseView::showNextStep(
    const general::generalinfo& info, const general::generaldata& own, const general::practicelevelinfo& next)
{
    getLabelBM("practise_value_to", format("+%d", own.practice_level() + 1));
    getLabel("grow_value_to", next.target_growth_val());
    getLabel("kungfu_point_value", format("+%d", next.add_confu_value()));
    // Shows the expected totals, each being the present value plus the step's gain.
    // kBaseAttributes must not exceed the number of labels in kAttributeLabels.
    for (int i = 0; i < kBaseAttributes; ++i)
        getLabel(
            format("%s_2", kAttributeLabels[size_t(i)]), basicAttribute(own, i) + practiceGain(info, own, next, i));

    Cost::showPrice(*scene(), "normal_silver_cost", next.silver_num());
    showItem("normal", "grp_itm_num_p", next.item_id(), next.item_num());

    // A step that needs no souls shows the general's picture and the "yuan" node greyed out.
    const bool takesSouls = next.soul_num() > 0;
    scene()->setSprite("normal_icon02", Pictures::card(info.faceid()));
    scene()->setSpriteGray("normal_icon02", !takesSouls);
    node("yuan").setColor(takesSouls ? Color { 255, 255, 255 } : Color { 166, 166, 166 });
    Cost::showApart(*scene(), { "normal_item_val_02", "normal_item_own_02", "grp_gs_num_p" },
        GeneralActions::soulsOwned(generalId()), next.soul_num());
}

void GeneralPractiseView::showItem(const char* way, const char* group, int itemId, int needed)
{
    // Builds the node names from `way`: "normal" and "val" give "normal_item_val_01".
    auto member = [way](const char* part) { return format("%s_item_%s_01", way, part); };
    Cost::showApart(*scene(), { member("val"), member("own"), group }, owned(itemId), needed);
    if (showItemOn(member("icon"), itemId))
        bindWhenFresh(member("icon"), detailOf(itemId));
}

void GeneralPractiseView::showTab()
{
    const bool rebuilding = YuanManager::Instance()->getIsRebuild();
    markChoice(rebuilding);
    // At the highest level the rebuild node replaces the practice node on the first tab too,
    // together with the full message.
    for (auto [member, visible] : { std::pair { "btn_ok_label_01", !rebuilding }, { "btn_ok_label_02", rebuilding },
             { "practise_node", !rebuilding && !m_full }, { "rebuild_node", rebuilding || m_full },
             { "cost0", !m_full }, { "fullmsg", m_full } })
        scene()->setChildVisible(member, visible);
    // The button stays disabled while the general's new data is awaited, so a second request can't
    // be based on old values. The upper limit matters only on the rebuild tab.
    const bool isFresh = !isPushPending(ZQCMD_SC_USERGENERAL_FULLDATA);
    scene()->setBtnEnable("btn_ok", isFresh && (!rebuilding || !m_atUpperLimit));
}

void GeneralPractiseView::showCCBResult(bool show)
{
    // Removes the previous effects first, so that repeated results don't pile up. With `show`
    // false, this is all the method does.
    for (auto* holder : { "posresult", "node_particles" })
        node(holder).removeAllChildren();
    if (!show)
        return;
    scene()->runAnimationByName("qian");
    shine("node_particles");
    playSuccess();

    const bool rebuilt = YuanManager::Instance()->getIsRebuild();
    auto* info = GeneralManager::Instance()->getGeneralInfoByID(generalId());
    // Stays null after a rebuild, which grants no step, so the content line below is left empty.
    auto* reached = !rebuilt && info ? practiceStepTo(*info, m_practised) : nullptr;
    auto& caption = fileInPlaceholder(*scene(), "posresult", "publish/Common/UI/jieguo_wenzi_donghua_practise.ccbi");
    caption.setLableBMFont("resulttip", rebuilt ? kTextRebuilt : kTextPracticePaysOff);
    caption.setLableBMFont("resultcontent", reached ? describeBonuses(*reached) : "");
    caption.fitChildWidth("resultcontent", 600);
    caption.runAnimationByName("Default Timeline");
}

std::string GeneralPractiseView::describeBonuses(const general::practicelevelinfo& step)
{
    // The order must match the numbering of add_fight_attr_type(), since the type is used as the
    // index.
    static constexpr int kFightNames[] = { kTextCritical, kTextParry, kTextRiposte, kTextDodge, kTextAccuracy,
        kTextPierce, kTextBlock };
    // A negative type means that the step has no bonus of that kind.
    if (step.add_fight_attr_type() < 0 && step.add_attr_type() < 0)
        return "";
    auto text = StringManager::GetString(kTextPracticeGains);
    auto* fight = atIndex(kFightNames, step.add_fight_attr_type());
    if (fight)
        text += format("%s%s+%d%%", StringManager::GetString(*fight), StringManager::GetString(kTextRate),
            step.add_fight_attr_val() / 10);
    if (step.add_attr_type() < 0)
        return text;
    if (fight)
        text += StringManager::GetString(kTextComma);
    if (auto* name = atIndex(kAttributeNames, step.add_attr_type()))
        text += StringManager::GetString(*name);
    return text + format("+%d", step.add_attr_val());
}

void GeneralPractiseView::practise()
{
    // Without the general's data the level becomes 0, which matches no step, so the result will
    // list no bonuses.
    auto* own = GeneralManager::Instance()->getGeneralDataByID(generalId());
    // Stores which level is requested, because the general's data may still be old when the reply arrives.
    m_practised = own ? own->practice_level() + 1 : 0;
    YuanManager::Instance()->practise();
}

void GeneralPractiseView::selectTab(bool rebuild)
{
    // Has to come before showTab(), which reads the choice back from the YuanManager.
    YuanManager::Instance()->setIsRebuild(rebuild);
    showTab();
}

void GeneralPractiseView::onClickFace()
{
    // The detail view takes no argument, so the general has to be stored before it's opened.
    GeneralManager::Instance()->setGeneralDetailData(generalId());
    GeneralManager::Instance()->showGeneralOriginDetailView();
}

void GeneralPractiseView::onClickQuitBtn()
{
    // Up to and including the last forced guide, quitting leads to the campaign map. After that,
    // the screen simply closes.
    if (GuideManager::Instance()->ForceGuideProgress() > kLastForcedGuide)
        close();
    else
        CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kCampaignMapView);
}

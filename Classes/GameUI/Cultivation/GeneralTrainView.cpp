/*
 * Shows a general's base attributes and lets the player pay for one or ten trainings, then accept
 * or reject the changes that come back. The screen has two states: "node_first" is visible while
 * the player can train, "node_second" while a decision is due. showRET() opens the second state
 * and decide() closes it. The base values come from m_attributes, a local copy that decide()
 * updates without waiting for a reply, while the added values are read from the GeneralManager at
 * each redraw. The chosen way and the number of trainings are kept in the YuanManager.
 */
#include "GameUI/Cultivation/GeneralTrainView.h"

#include "Base/TextIds.h"
#include "Extensions/ZQTextBuilder.h"
#include "Framework/Reconnect.h"
#include "Framework/ZQTipBox.h"
#include "GameUI/common/Cost.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/GeneralGrowthMessages.h"

using namespace engine;

namespace {

// The scene file has the same nodes twice: those for normal training have "normal" in their names, those for special
// training "special". Returns the word for this row of the table, or null if the row is about neither training.
const char* trainingWay(const general::traininginfo& row)
{
    return row.training_type() == kNormalTraining ? "normal"
        : row.training_type() == kSpecialTraining ? "special"
                                                  : nullptr;
}

}

bool GeneralTrainView::init()
{
    // showCard() runs only if the scene was loaded, because it needs the scene's nodes. If either
    // step fails, nothing is bound.
    if (!initCultivation("publish/Common/UI/huoban_peiyang_first.ccbi", 0.3f) || !showCard(kPortrait, generalId()))
        return false;
    // The info button has two handlers: touching it shows the rules, and letting go hides them.
    bind({ { "btn_train_01", [this] { train(1); }, kTouchUp }, { "btn_train_10", [this] { train(10); }, kTouchUp },
        { "btn_train_ok", [this] { decide(true); } }, { "btn_train_cancel", [this] { decide(false); } },
        { "ball_btn_normal", [this] { chooseWay(kNormalTraining); }, kTouchUp },
        { "ball_btn_special", [this] { chooseWay(kSpecialTraining); }, kTouchUp },
        { "btn_kungfu", [] { YuanManager::Instance()->item2Kungfu(); }, kTouchUp },
        { "btn_info", &GeneralTrainView::onClickInfoBtn, kTouchDown },
        { "btn_info", &GeneralTrainView::onClickInfoBtnUp, kTouchUp }, { "btn_quit", &Screen::close, kTouchUp } });
    showAttributes();
    chooseWay(kNormalTraining);
    showPrices();
    showResultPanel(false);
    return true;
}

void GeneralTrainView::showAttributes()
{
    // Copies as many values as both lists have. If the general has fewer basic attributes than
    // there are labels, the remaining entries keep their former values, which are zero at first.
    if (auto* own = GeneralManager::Instance()->getGeneralDataByID(generalId()))
        for (int i = 0; i < std::min(own->attr_basic_size(), int(m_attributes.size())); ++i)
            m_attributes[size_t(i)] = own->attr_basic(i);
    initAttrs();
}

void GeneralTrainView::showPrices()
{
    for (auto& row : GeneralManager::Instance()->getStaticList().training()) {
        auto* way = trainingWay(row);
        if (!way)
            continue;
        // A pill that can't be shown costs only its own row: the tip names the id, and the loop
        // goes on, so the other way of training still gets its price.
        const int pill = int(row.training_pill_id());
        if (!showItemOn(format("%s_item_icon", way), pill)) {
            tip(format("wrong training_pill_id %d", pill));
            continue;
        }
        bind(format("%s_item_icon", way), detailOf(pill), kTouchUp);
        getLabel(format("%s_item_cost", way), row.training_pill_num());
        // The two ways are paid in different money, silver for normal and gold for special
        // training, so each has its own price node.
        if (row.training_type() == kNormalTraining)
            Cost::showPrice(*scene(), "normal_silver_cost", row.silver());
        else
            Cost::showPrice(*scene(), "special_gold_cost", row.gold());
    }
}

void GeneralTrainView::refresh()
{
    showPurse();
    showPills();
    showLevels(kPortrait, generalId());
    if (auto* own = GeneralManager::Instance()->getGeneralDataByID(generalId()))
        getLabel("own_points", own->kungfu_points());
    // After a reconnect, shows the server's values, because the player's last decision or its reply may be lost.
    isResyncing() ? showAttributes() : initAttrs();
}

void GeneralTrainView::showPills()
{
    for (auto& row : GeneralManager::Instance()->getStaticList().training()) {
        auto* way = trainingWay(row);
        if (!way)
            continue;
        const auto own = format("%s_item_own", way), cost = format("%s_item_cost", way);
        const int pills = owned(int(row.training_pill_id()));
        getLabel(own, pills);
        // If the player has too few pills, the label turns red, and stays red until the screen closes.
        if (pills < int(row.training_pill_num()))
            Cost::markShort(*scene(), own, true);
        // Needs the new text in the label, because the widths change with the digits. The group
        // moves by half the difference: with an "own" label 60 wide and a "cost" label 40 wide, x
        // becomes 10, and with equal widths it becomes 0.
        scene()->setChildPosX(format("grp_itm_num_%s", way),
            (scene()->getChildContentSize(own).width - scene()->getChildContentSize(cost).width) / 2);
    }
}

void GeneralTrainView::initAttrs()
{
    auto* own = GeneralManager::Instance()->getGeneralDataByID(generalId());
    if (!own)
        return;
    // The visible node is this class's only record of a pending decision. A caller that changes
    // the state must therefore call showResultPanel() before this method, or the text gets the
    // wrong form.
    const bool deciding = node("node_second").isVisible();
    for (size_t i = 0; i < kAttributeLabels.size(); ++i) {
        // An attribute without an entry in kungfu_base_attrs counts as 0 added and 0 at most.
        auto* kungfu = atIndex(own->kungfu_base_attrs(), int(i));
        const int64_t added = kungfu ? kungfu->value() : 0, most = kungfu ? kungfu->max_value() : 0;
        // With a base of 120, 15 added and a maximum of 40, the label reads "120 (+15)" during a
        // decision. Otherwise the word for the maximum and the 40 follow the 15 inside the
        // brackets.
        getLabel(kAttributeLabels[i],
            deciding ? format("%d (+%d)", m_attributes[i], added)
                     : format("%d (+%d %s%d)", m_attributes[i], added, StringManager::GetString(kTextMax), most));
        scene()->fitChildWidth(kAttributeLabels[i], 250);
    }
}

void GeneralTrainView::showResultPanel(bool show)
{
    scene()->setChildVisible("node_first", !show);
    scene()->setChildVisible("node_second", show);
}

void GeneralTrainView::showRET()
{
    constexpr Color kGain { 0, 151, 77 }, kLoss { 255, 0, 0 };
    playSuccess();
    shine("node_particles");
    showResultPanel(true);
    initAttrs();
    // Empties the labels of the previous result first, because the loop below writes nothing for
    // an attribute that didn't change.
    for (auto* label : kAttributeLabels)
        getLabel(format("%s_2", label), "");
    for (auto [attribute, change] : YuanManager::Instance()->getTrainResult().changes) {
        if (attribute >= kAttributeLabels.size() || change == 0)
            continue;
        const auto label = format("%s_2", kAttributeLabels[attribute]);
        // The format already contains the sign, so the number is written without its own: a change
        // of -7 gives "- 7" in red.
        getLabel(label, format(change > 0 ? "+ %d" : "- %d", std::abs(change)));
        scene()->setLableTTFColor(label, change > 0 ? kGain : kLoss);
    }
}

void GeneralTrainView::chooseWay(TRAINING_TYPE way)
{
    markChoice(way == kSpecialTraining);
    YuanManager::Instance()->setTrainingType(way);
}

void GeneralTrainView::train(int times)
{
    // training() takes no arguments, so the number of trainings and the way from chooseWay() must
    // be in the manager before the call.
    YuanManager::Instance()->setTrainingTimes(times);
    YuanManager::Instance()->training();
}

void GeneralTrainView::decide(bool keep)
{
    YuanManager::Instance()->trainingConfirm(keep);
    // Relies on the changes still being there after trainingConfirm(). If the player accepts, 120
    // with a change of -5 becomes 115 at once; if not, the copy stays as it is. A refresh during a
    // resync replaces the copy with the manager's values.
    for (auto [attribute, change] : YuanManager::Instance()->getTrainResult().changes)
        if (keep && attribute < m_attributes.size())
            m_attributes[attribute] += change;
    // Must come before initAttrs(), which then shows the maximum again.
    showResultPanel(false);
    initAttrs();
}

void GeneralTrainView::onClickInfoBtn()
{
    auto text = [](int id) { return StringManager::GetString(id); };
    ZQTextBuilder rules;
    for (auto& line : { text(kTextTrainingRule),
             format("%s=%s", text(kTextTrainingInBrackets), text(kTextTrainingAdded)), text(kTextTrainingMax) }) {
        // Puts line breaks between the rules, with none before the first.
        if (!rules.GetText().empty())
            rules.AppendNewLine();
        rules.AppendString(line, 0x753414);
    }
    m_rules =
        ZQTipManager::Instance()->ShowTipAdapt(rules.GetText(), { 340, 660 }, true, { 0.5f, 1 }, Size { 400, 100 });
}

void GeneralTrainView::onClickInfoBtnUp()
{
    // The box may be gone by the time the player lets go, so the reference is checked. Clearing it
    // afterwards makes a second release do nothing.
    if (m_rules)
        m_rules->checkAutoRemove();
    m_rules = nullptr;
}

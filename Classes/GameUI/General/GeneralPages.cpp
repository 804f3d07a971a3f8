/*
 * Fills the pages about one general, or about the souls of a general, from up to three sources:
 * the table of generals, the player's own record and the numbers passed in for another player's
 * general. The constructor looks up the player's record once, and whether m_own is null then
 * decides most of what is shown. values() merges the sources for the attributes page. Fates, the
 * added fate and practice levels are turned into Bonus rows, which showBonuses lays out in a
 * scroll view.
 */
#include "GameUI/General/GeneralPages.h"

#include "Base/TextIds.h"
#include "engine/ui/scroll_view.h"
#include "Extensions/ZQText.h"
#include "Extensions/ZQTextBuilder.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/ExpBar.h"
#include "GameUI/common/GeneralActions.h"
#include "GameUI/common/GeneralCard.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/SlotFrame.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/Power.h"
#include "ModelManager/skills/SkillManager.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr unsigned kPlainLine = 0xFFFFFF, kFateInForce = 0xFFFF00, kReached = 0x00FF00, kOutOfReach = 0xFF0000;

// The bonus of a fate or of a practice level.
struct Bonus {
    std::string name; // if empty, the row consists only of the text
    // Colors only the name. The text takes its color from its own markup.
    unsigned color;
    std::string markup;
};

// Lists the bonuses in two columns: the names, as wide as the longest of them, and the texts.
void showBonuses(ZQCCBNode& page, const std::string& list, const std::vector<Bonus>& bonuses)
{
    constexpr float kLeastHeight = 32, kGap = 22;
    auto* view = page.member<ScrollView>(list);
    if (!view)
        return;
    const Size window = view->getViewSize();
    // The rows are built in two passes. The texts wrap in the width that the names leave over, so
    // the longest name has to be known before any text is created.
    auto* rows = Node::create();
    float column = 0;
    for (auto& bonus : bonuses) {
        auto* row = ZQCCBNode::create("publish/Common/UI/liebiao_xianyuan_list.ccbi");
        if (!row)
            return;
        // A row is added even if it has no name, because the second pass matches rows and bonuses
        // by index. Returning above, when the row's file is missing, leaves the view with its
        // previous content.
        rows->addChild(row);
        if (bonus.name.empty())
            continue;
        row->setLableTTF("xianyuan_name", StringManager::Format(kTextFateName, bonus.name));
        row->setLableTTFColor("xianyuan_name", Color::fromArgb(bonus.color));
        // Has to come before the measuring below. In a window 500 wide, a name gets at most 210,
        // so the column is at most 232 and the texts keep at least 268.
        row->fitChildWidth("xianyuan_name", window.width * 0.42f);
        row->with<Node>(
            "xianyuan_name", [&](Node& name) { column = std::max(column, name.getBoundingBox().size.width + kGap); });
    }
    float height = 0;
    for (size_t i = 0; auto& child : rows->getChildren()) {
        auto& row = static_cast<ZQCCBNode&>(*child);
        auto* text = ZQText::Create(bonuses[i].markup, int(window.width - column), 24, -1);
        fillPlaceholder(row, "xianyuan_desNode", text)->setPositionX(column);
        // Rows are stacked downwards from 0, and the whole stack is raised afterwards. With
        // heights of 32 and 50, the rows lie at 0 and -32, and raising them by 82 puts the lower
        // edge of the last one at 0.
        row.setPositionY(-height);
        const float rowHeight = std::max(kLeastHeight, text->GetContentSize().height);
        row.with<Node>("stripe", [&](Node& stripe) {
            stripe.setContentSize({ window.width, rowHeight });
            stripe.setPositionY(-rowHeight);
            stripe.setVisible(i % 2 == 1);
        });
        height += rowHeight;
        ++i;
    }
    rows->setPositionY(height);
    view->removeAllChildren();
    view->addChild(rows);
    view->setContentSize({ window.width, height });
    // Shows the top of the list first. With a window 200 high, a list of 300 gets the offset -100,
    // and a list of 82 gets 118, which keeps it at the upper edge.
    view->setContentOffset({ 0, window.height - height });
}

void showInnateSkill(ZQCCBNode& page, const std::string& frame, const std::string& label, int id, int level)
{
    SlotFrame::in(page, frame).showSkill(id, level).setLableTTF("itemlevel", level);
    // Without a record for the skill, the label is emptied, so that no name from an earlier
    // general remains.
    auto* info = SkillManager::Instance()->getSkillInfoById(id);
    page.setLableTTF(label, info ? info->name() : "");
    page.fitChildWidth(label, 164);
}

}

// m_own is looked up with m_id, so m_id must stay declared before it in the class. A page about
// souls can have a non-null m_own as well, if the player already has that general.
GeneralPages::GeneralPages(
    const general::generalinfo& info, generalDetailType type, const TGeneralDetailShowData& showData)
    : m_info(info)
    , m_showData(showData)
    , m_id(int(info.id()))
    , m_isSoul(type == kDetailOfSoul)
    , m_own(showData.mode == kDetailOwn ? GeneralManager::Instance()->getGeneralDataByID(m_id) : nullptr)
{
}

// Returns the level, attributes and other numbers that the pages show. If the general belongs to no player, returns the
// numbers of a new general, from the table of generals.
TGeneralDetailShowData GeneralPages::values() const
{
    if (m_showData.mode == kDetailOthers)
        return m_showData;
    if (m_showData.mode == kDetailOwn && !m_isSoul && !m_own)
        return { .skillLevel = 1 }; // the player no longer has this general
    TGeneralDetailShowData values { .combatPower = weightedPower(m_info.attr_basic()), .skillLevel = 1 };
    // This replaces the whole struct, so the attributes have to be copied after it.
    if (m_own)
        values = { .combatPower = m_own->combat_power(),
            .level = m_own->level(),
            .practiceLevel = m_own->practice_level(),
            .skillLevel = m_own->default_skill().level() };
    auto& attributes = m_own ? m_own->attr_basic() : m_info.attr_basic();
    // Copies no more than kBaseAttributes numbers. If the record has fewer, the remaining ones
    // keep their defaults.
    std::copy_n(attributes.begin(), std::min<int>(attributes.size(), kBaseAttributes), values.attributes.begin());
    return values;
}

void GeneralPages::showAttributes(ZQCCBNode& page) const
{
    const auto shown = values();
    showIdentity(page);
    showLevel(page, shown.level);
    showOrHide(page, "chong", GeneralActions::practiceText(shown.practiceLevel));
    page.setLableTTF("generalZhanli", shown.combatPower);
    // The labels must be in the order of the attributes in the record, because they're matched by
    // position.
    for (size_t i = 0; auto* label : { "generalTi", "generalGong", "generalFang", "generalLing", "generalSu" })
        page.setLableTTF(label, shown.attributes[i++]);
    showInnateSkill(
        page, "tfskill", "tfname", m_own ? m_own->default_skill().id() : m_info.defaultskill(), shown.skillLevel);
    showInnateSkill(page, "yhskill", "yhname", m_own ? m_own->assist_skill().id() : m_info.assistskill(),
        m_own ? m_own->assist_skill().level() : 1);
}

void GeneralPages::showIdentity(ZQCCBNode& page) const
{
    showVerticalText(page, "name", m_info.name());
    showRating(page, "rating", m_info.classlevel());
    page.setChildVisible("yushenimg", m_isSoul);
    GeneralCard::show(page, "generalImgNode", m_id);
}

void GeneralPages::showLevel(ZQCCBNode& page, int level) const
{
    // Another player's general shows its level, but the experience and the button for adding
    // levels, hidden below, need the player's own record.
    page.setChildVisible("levelexpNode", !m_isSoul && (m_own || m_showData.mode == kDetailOthers));
    page.setLableTTF("level", levelText(level));
    ExpBar::show(page, "g_expBar", "expvalue", m_own ? m_own->exp() : 0, m_own ? m_own->exp_max() : 0);
    page.fitChildWidth("expvalue", 224);
    for (auto* member : { "expvalue", "level_add_btn" })
        page.setChildVisible(member, m_own);
}

void GeneralPages::showFigure(ZQCCBNode& page) const
{
    page.setSprite("generalModel", GeneralManager::Instance()->getModelFullPath(m_id));
}

void GeneralPages::showFates(ZQCCBNode& page) const
{
    auto* generals = GeneralManager::Instance();
    showFigure(page);
    showVerticalText(page, "generalName", m_info.name());
    std::vector<Bonus> fates;
    for (int n = 0; n < m_info.fixfateid_size(); ++n) {
        const int position = m_info.fixfateid(n);
        if (position < 0)
            continue;
        // Two different numbers are in use here: n is the place in the general's list, which
        // isFixFateOpen expects, and position is the entry found there, which the fate lookups
        // expect. Skipped negative entries still count in n.
        auto* fate = generals->getFateInfoByID(position);
        // The player may have this general, too, but their fates say nothing about those of another player's general.
        const bool inForce = m_showData.mode != kDetailOthers && generals->isFixFateOpen(m_id, n);
        // If the fate has no record, its name is empty and showBonuses lists only the text.
        fates.push_back(
            { fate ? fate->name() : "", inForce ? kFateInForce : kPlainLine, generals->getFateDescStr(position) });
    }
    showBonuses(page, "xianyuanpanel", fates);
    showAddedFate(page);
}

void GeneralPages::showAddedFate(ZQCCBNode& page) const
{
    page.setChildVisible("fujiayuanNode", m_own && !m_isSoul);
    if (!m_own)
        return;
    // There are three cases. Without an entry, the button offers to add a fate. An entry with an
    // id of 0 or more shows its fate, and the button offers to change it. An entry with a negative
    // id shows neither fate nor button.
    auto* added = atIndex(m_own->fate_addition(), 0);
    const bool hasFate = added && added->id() >= 0;
    page.setChildVisible("xianyuan_addtion", hasFate);
    if (hasFate)
        showBonuses(
            page, "added_fate", { { added->name(), added->isopen() ? kFateInForce : kPlainLine, added->desc() } });
    page.setChildVisible("fujiaBtn", (hasFate || !added) && GeneralActions::isOffered(kAddedFatesFeature));
    page.setLableBMFont("fujia_btnlabel", added ? kTextChangeFate : kTextAddFate);
}

void GeneralPages::showPractice(ZQCCBNode& page) const
{
    showFigure(page);
    auto* ladder = GeneralManager::Instance()->getPractiseInfo(m_info.practice_data_id());
    if (!ladder)
        return showBonuses(page, "add_content",
            { { "", kPlainLine,
                StringManager::GetString(kTextCantPractiseMarkup) + StringManager::GetString(kTextCantPractise) } });
    std::vector<Bonus> steps;
    // The shorter of the two limits applies: with 15 levels in the table and a limit of 10, the
    // page lists at most 10.
    for (int i = 0; i < std::min(ladder->practice_level_size(), GlobalManager::Instance()->getPractiseLimitLv()); ++i) {
        auto& gain = ladder->practice_level(i).des();
        if (gain.empty())
            continue;
        // Index i stands for level i + 1. At practice level 3, the indexes 0 to 2 are green, which
        // are the rows +1 to +3. A level without a text is skipped above, but the others keep
        // their numbers.
        const unsigned color = m_own && i < m_own->practice_level() ? kReached : kPlainLine;
        ZQTextBuilder text;
        text.AppendString(gain, color);
        steps.push_back({ format("%s+%d", StringManager::GetString(kTextPractice), i + 1), color, text.GetText() });
    }
    showBonuses(page, "add_content", steps);
}

void GeneralPages::showIntroduction(ZQCCBNode& page) const
{
    showFigure(page);
    showRichText(page, "content", m_info.desc());
}

// Shows how many souls it takes to summon the general. If the player owns fewer souls, the number that they own is red.
// If the player already has the general, shows how many souls the next practice level takes, and no number is red.
void GeneralPages::showSoulCost(ZQCCBNode& page) const
{
    page.setChildVisible("yspropnode", m_isSoul);
    const int owned = GeneralActions::soulsOwned(m_id), needed = GeneralActions::soulsNeeded(m_id);
    // Without the general, 12 souls out of 20 give the cross and a red number. With the general,
    // the same 12 give the tick and a green one.
    const bool enough = m_own || owned >= needed;
    page.setSpriteFrame("costIcon", markFrame(enough ? "duihao.png" : "cha.png"));
    Cost::showPrice(page, "costnum", needed);
    page.setLableTTF("ownnum", format("( %d )", owned));
    page.setLableTTFColor("ownnum", Color::fromArgb(enough ? kReached : kOutOfReach));
}

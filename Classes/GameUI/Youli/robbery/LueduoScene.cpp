// The panel of the robbery. It shows the skills of which the player owns pieces, and a table where the pieces of one
// skill are combined.

#include "Base/TextIds.h"
#include "Battle/BattleExits.h"
#include "engine/ui/tap.h"
#include "Extensions/ZQLabelTimer.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/AwardView.h"
#include "GameUI/common/Hub.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "Model/skill.pb.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/adventures/LueduoManager.h"
#include "ModelManager/adventures/YouliManager.h"
#include "ModelManager/Elements.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/skills/SkillManager.h"
#include "network/commands/Replies.h"
#include "network/protocol/SharedRecords.h"

using namespace engine;

namespace {

// The list on this panel and the table in the middle follow the same selection, which
// LueduoManager keeps as a skill id and a row. A reply with pieces goes through onFragments, which
// rebuilds both. Combining starts in onMix; after success, onComposed plays the animation, and
// checkClearMixOverTable brings the panel up to date at its end.
class LueduoScene : public HubPanel, public ComposeListener, public ILabelTimerListener {
public:
    bool init() override;
    void onEnter() override;
    void SelectCallBackFunc() override { robbery()->requestFragList(); }

private:
    static constexpr const char* kList = "chiplist";
    static constexpr const char* kPieceFile = "publish/Common/UI/ld_icon02.ccbi";
    static LueduoManager* robbery() { return LueduoManager::Instance(); }
    static void showSkill(ZQCCBNode& file, const char* icon, const skill::skillinfo& skill);

    void onFragments();
    void updateInfo();
    void onTimeOver(int) override { scene()->setChildVisible("grptime", false); }

    void updateChipList();
    void fillChip(SceneCell& cell, int index);
    void scrollTo(int index) { node<ZQTableView>(kList).selectCellByIndex(index, true); }

    // Shows the skill in row `index` of the list, or the first skill if there's no such row.
    void updateMixTable(int index);
    void buildMixTable(int skillId);
    void showPiece(const skill::skillinfo& skill, int piece);
    void onMix();
    bool canMix() const override { return m_canMix; }

    void onComposed() override;
    void playMixInAni() { playAndRemoveParticle("publish/Common/Particles/texiao_lueduo_in.ccbi"); }
    void onMixAniOver();
    void showComposeAward();
    void checkClearMixOverTable();
    void setFlyNodeVisible(bool visible);
    void playAndRemoveParticle(const char* file);

    // Returns a handler that runs the action, but ignores taps during the animation of a new skill.
    Handler::OnPress unlessMixing(std::function<void()> action)
    {
        // The flag is read at the time of the tap, so handlers that were bound before an animation
        // are blocked during it, too.
        return [this, action] {
            if (!m_inAnimation)
                action();
        };
    }

    // Ids of the skills in the list. When the player has used the last pieces of a skill, it stays in the list until
    // the animation has ended.
    std::vector<int> m_skills;
    // The table with the places for the pieces. It's null if no skill is shown, and it has to be
    // checked again in callbacks that run later.
    WeakRef<ZQCCBNode> m_table;
    // The number of places in m_table. It's 0 when there's no table, so loops over the pieces then
    // do nothing.
    int m_pieces = 0;
    // m_canMix is true if the player has at least one of each piece that the table shows.
    // m_inAnimation blocks taps and changes of the selection until the animation has ended.
    bool m_canMix = false, m_inAnimation = false;
};

bool LueduoScene::init()
{
    if (!loadScene("publish/Common/UI/ld_hecheng.ccbi"))
        return false;
    node<ZQLabelTimer>("time").setListener(this);
    // Starts with an empty table, so the buttons are disabled until the first reply names a skill.
    buildMixTable(0);
    showList<SceneCell>(kList,
        { .file = "publish/Common/UI/ld_icon.ccbi",
            .cellSize = { 108, 108 },
            .count = [this] { return int(m_skills.size()); },
            .fill = [this](SceneCell& cell, int index) { fillChip(cell, index); },
            .scrolled =
                [this] {
                    // An empty list has no position worth keeping. Without this check it could
                    // overwrite the position that updateChipList is about to restore.
                    if (!m_skills.empty())
                        robbery()->setChipTableOffSet(node<ZQTableView>(kList).getContentOffset().y);
                } });
    bind({ { "btnMix", unlessMixing([this] { onMix(); }) },
        { "btnNoWar", unlessMixing([] { CGame::Instance()->ShowPopup(kTruceView); }) },
        { "up", unlessMixing([this] { scrollTo(0); }) },
        { "down", unlessMixing([this] { scrollTo(int(m_skills.size()) - 1); }) },
        { "btndetail",
            unlessMixing([] { SkillManager::Instance()->showSkillOriginDataView(robbery()->getCurSkillID()); }) } });
    listen({ ZQCMD_CSC_FRAGMENT_LIST }, &LueduoScene::onFragments);
    listen({ ZQCMD_CSC_FRAGMENT_ROBBERY_USE_PEACE_TOKEN }, &LueduoScene::updateInfo);
    // The number of pieces may have changed after a series of robberies. The reply to this request
    // arrives in onFragments.
    listen({ ZQCMD_CSC_FRAGMENT_ROBBERY_BAT }, [] { robbery()->requestFragList(); });
    return true;
}

void LueduoScene::onEnter()
{
    HubPanel::onEnter();
    robbery()->setScene(this);
}

void LueduoScene::onFragments()
{
    // The truce has nothing to do with the animation, so it's updated before the check below.
    updateInfo();
    if (m_inAnimation) // until it ends, the panel stays with the new skill
        return;
    updateChipList();
    // Looks for the selected skill by its id, because its row may have changed. If a new skill now
    // stands before it, row 2 becomes row 3 and the selection follows. If the skill is gone, the
    // old row number is used, and updateMixTable corrects it if it's too high.
    auto same = std::ranges::find(m_skills, robbery()->getCurSkillID());
    updateMixTable(same == m_skills.end() ? robbery()->getCurFragIdx() : int(same - m_skills.begin()));
}

void LueduoScene::updateInfo()
{
    const int truce = robbery()->getPeaceTimeLeft();
    scene()->setChildVisible("grptime", truce > 0);
    scene()->setLabelTimerCnt("time", truce);
}

void LueduoScene::showSkill(ZQCCBNode& file, const char* icon, const skill::skillinfo& skill)
{
    file.setSprite(icon, Pictures::skillIcon(skill.icon()));
    // An element that isn't known is shown as the plain one.
    showElement(file, "element", Elements::find(int(skill.ele())) ? int(skill.ele()) : kElementPlain);
}

void LueduoScene::updateChipList()
{
    // Has to be read before m_skills is replaced. The position of an earlier visit matters only
    // when an empty list is filled; later on, the list isn't moved here.
    const auto lastOffset = m_skills.empty() ? robbery()->getChipTableOffSet() : std::nullopt;
    m_skills = robbery()->getListedSkills();
    reloadList(kList);
    // The list may be shorter than at the last visit, so the stored position is limited to what is
    // possible now. Positive positions are ignored.
    if (auto& list = node<ZQTableView>(kList); lastOffset && *lastOffset <= 0)
        list.setContentOffset(list.clampOffset({ 0, *lastOffset }));
    scene()->setChildVisible("empty", m_skills.empty());
}

void LueduoScene::fillChip(SceneCell& cell, int index)
{
    if (auto* skill = SkillManager::Instance()->getSkillInfoById(m_skills[index]))
        showSkill(*cell.scene(), "icon", *skill);
    cell.scene()->setChildVisible("sel_eff", index == robbery()->getCurFragIdx());
    // Bound again each time the cell is filled, because the handler has to carry the row that the
    // cell shows now.
    cell.bind("btn", unlessMixing([this, index] { updateMixTable(index); }));
}

void LueduoScene::updateMixTable(int index)
{
    // This also covers negative numbers. With an empty list, 0 isn't valid either, so the next
    // check has to come before any access to m_skills.
    if (!atIndex(m_skills, index))
        index = 0;
    if (m_skills.empty())
        return buildMixTable(0);
    // Both values have to change together and before the table is built. Cells that are filled
    // later compare their row with getCurFragIdx, while the loop below corrects the cells that
    // exist already.
    robbery()->setCurSkillID(m_skills[index]);
    robbery()->setCurFragIdx(index);
    buildMixTable(m_skills[index]);
    for (auto& cell : node<ZQTableView>(kList).getUsedCells())
        as<SceneCell>(&*cell)->scene()->setChildVisible("sel_eff", cell->getIndex() == index);
}

// Builds the table for a skill, or clears it for id 0, an unknown skill or a skill without pieces.
// There's one scene file for each number of pieces, so a skill with 4 pieces uses ld_list4.ccbi.
// More than kMostPieces aren't shown.
void LueduoScene::buildMixTable(int skillId)
{
    auto* skill = skillId ? SkillManager::Instance()->getSkillInfoById(skillId) : nullptr;
    m_pieces = skill ? std::min(int(skill->fragment_num()), LueduoManager::kMostPieces) : 0;
    m_table = fillPlaceholder(*scene(), "mixtable",
        m_pieces > 0 ? ZQCCBNode::create(format("publish/Common/UI/ld_list%d.ccbi", m_pieces)) : nullptr);
    // Starts as true if there's a table. Each showPiece then makes it false if its piece is
    // missing, so the button can be set only after the loop.
    m_canMix = m_table != nullptr;
    if (m_table) {
        scene()->setLableBMFont("resultName", skill->name());
        showSkill(*scene(), "resultIcon", *skill);
        for (int piece = 0; piece < m_pieces; ++piece)
            showPiece(*skill, piece);
        // The flying pieces stay hidden until onComposed shows them.
        setFlyNodeVisible(false);
    }
    scene()->setChildVisible("grpresult", m_table != nullptr);
    scene()->setBtnEnable("btndetail", m_table != nullptr);
    scene()->setBtnEnable("btnMix", m_canMix);
}

// Creates two pictures of the same piece. The first one stays in its place. The second one flies to the middle when the
// player combines the pieces.
void LueduoScene::showPiece(const skill::skillinfo& skill, int piece)
{
    const int count = robbery()->getFragCount(int(skill.id()), piece);
    m_canMix = m_canMix && count > 0;
    auto &staying = fileInPlaceholder(*m_table, format("staychip%d", piece), kPieceFile),
         &flying = fileInPlaceholder(*m_table, format("chip%d", piece), kPieceFile);
    for (auto* file : { &staying, &flying }) {
        file->setSprite("icon", Pictures::skillIcon(skill.icon()));
        // There are three rims, which repeat: pieces 0, 1 and 2 get rims 1, 2 and 3, and piece 3
        // gets rim 1 again.
        file->setSpriteFrame("rim", format("publish/Common/UI/robbery.plist#ld_bg02_lw%d.png", piece % 3 + 1));
    }
    flying.setChildVisible("grpnum", false);
    // A missing piece is gray but can still be tapped, which opens the view of that piece.
    staying.setSpriteGray("icon", count < 1);
    staying.setLableTTF("num", count);
    staying.bind(this, { { "btn", unlessMixing([piece] {
                              robbery()->setCurChipID(piece);
                              CGame::Instance()->ShowPopup(kFragmentView);
                          }) } });
}

void LueduoScene::onMix()
{
    // Only sends the request. The animation starts in onComposed and not here.
    robbery()->requestFragCompose();
    if (GuideManager::Instance()->showId() == kRobberyGuide)
        GuideManager::Instance()->onViewChange(0, kAdventureView);
}

// These functions play the animation for a new skill.

void LueduoScene::onComposed()
{
    buildMixTable(robbery()->getCurSkillID());
    // Leaves before m_inAnimation is set. Otherwise the taps would be blocked without an animation
    // that ends the block.
    if (!m_table)
        return;
    m_inAnimation = true;
    setFlyNodeVisible(true);
    m_table->runAnimationByName("mix");
    // The time is raised before it's used, so the four steps run after 0.5, 1, 1.5 and 2 seconds.
    // Their order matters: the last one ends the block on taps.
    for (float time = 0; auto step : { &LueduoScene::playMixInAni, &LueduoScene::onMixAniOver,
                             &LueduoScene::showComposeAward, &LueduoScene::checkClearMixOverTable })
        scheduleCallback([this, step](float) { (this->*step)(); }, 0, 0, time += 0.5f);
}

void LueduoScene::onMixAniOver()
{
    playAndRemoveParticle("publish/Common/Particles/texiao_hecheng_out.ccbi");
    // Half a second has passed since the previous step, so the table is checked again.
    if (m_table) {
        m_table->runAnimationByName("static");
        setFlyNodeVisible(false);
    }
    ZQTipManager::Instance()->ShowAwardEffect(kTextNewSkill, "", Point { 245, 490 });
}

void LueduoScene::showComposeAward()
{
    AwardItem skill;
    // The selection is still the new skill, because onFragments doesn't change it during the
    // animation and the taps on the list are ignored.
    if (!skill.initSkillParam(robbery()->getCurSkillID(), 1))
        return;
    auto* award = AwardView::create({ &skill, 1 });
    award->setPosition(-15, -100); // below the banner
    addChild(award, 500);
}

void LueduoScene::checkClearMixOverTable()
{
    // Has to come first, because onFragments would otherwise return early. The lists of pieces
    // that arrived during the animation take effect now.
    m_inAnimation = false;
    // If a piece of this skill is left, the skill stays in the list, and onFragments keeps it
    // selected with its new counts.
    for (int piece = 0; piece < LueduoManager::kMostPieces; ++piece)
        if (robbery()->getFragCount(robbery()->getCurSkillID(), piece) > 0)
            return onFragments();
    const int was = robbery()->getCurFragIdx();
    updateChipList();
    updateMixTable(was > 0 ? was - 1 : 1);
    debounceTaps(*this); // the button now makes another skill
}

// Needs m_table if m_pieces isn't 0. buildMixTable sets the two together.
void LueduoScene::setFlyNodeVisible(bool visible)
{
    for (int piece = 0; piece < m_pieces; ++piece)
        m_table->setChildVisible(format("node%d", piece), visible);
}

void LueduoScene::playAndRemoveParticle(const char* file)
{
    if (auto* effect = ZQCCBNode::create(file)) {
        node("mixtable").addChild(effect);
        // The effect removes itself after half a second, so the effects of the steps don't pile
        // up.
        effect->scheduleCallback([effect](float) { effect->removeFromParent(); }, 0, 0, 0.5f);
    }
}

}

void addRobbery()
{
    adventureMode(kRobberyAdventure) = { .panel = [] { return make<LueduoScene>(); } };

    onReply(&LueduoManager::parseFragVictimListData);
    onReply(&LueduoManager::parseFragData);
    onReply(&LueduoManager::parseFragCompose);
    onReply(&LueduoManager::parseUsePeacetoken);
    onReply(&LueduoManager::parseRobberyBat);
    onCommand(ZQCMD_SC_FRAGMENT_ROBBERY_DO_REFRESH, [] { LueduoManager::Instance()->setRefresh(true); });

    auto& way = battleExit(CProto::eBattleType::robbery);
    // Goes by whether a piece was gained and not by the outcome that is passed in. Without a piece
    // the player may go on robbing, so the manager checks whether the victims need to be requested
    // again.
    way.tell = [](bool) {
        if (auto* robbery = LueduoManager::Instance(); !robbery->getGainFrag())
            robbery->checkSendRefreshVictims();
    };
    way.again = [] { LueduoManager::Instance()->requestLastFragFight(); };
}

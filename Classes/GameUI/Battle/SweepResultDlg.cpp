/*
 * Shows the gains of a sweep as a scrolling column of blocks. init builds the whole column, with
 * the experience bar still at its old value; onEnter starts a delay of 0.8 seconds, after which
 * updateData lets the bar and the numbers roll to their final values. The building methods share
 * m_height, the depth used so far, and their order in updateScroll is the order on the screen. The
 * late steps read ResultManager again, so its data must not be released while the screen is open.
 */
#include "GameUI/Battle/SweepResultDlg.h"

#include "Base/AudioManager.h"
#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/action/actions.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/Battle/ResultParts.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/ResultDropItem.h"
#include "Model/general.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/adventures/LueduoManager.h"
#include "ModelManager/adventures/VermoskaManager.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/generals/YuanManager.h"
#include "ModelManager/News.h"
#include "ModelManager/skills/SkillManager.h"

using namespace engine;
using CProto::eBattleType;

static eBattleType sweptType()
{
    return ResultManager::Instance()->getBattleType();
}

bool SweepResultDlg::init()
{
    if (!loadScene("publish/Common/UI/saodang_bj.ccbi"))
        return false;
    m_music = resultMusic();
    bind("closebtn", &Screen::close);
    showTitle();
    updateScroll();
    return true;
}

void SweepResultDlg::onEnter()
{
    Screen::onEnter();
    if (ResultManager::Instance()->getGeneralsNum() > 0)
        AudioManager::Instance()->PlayEffect("yaoyuesuc");
    runAction(Sequence::create(Delay::create(0.8f), Call::create(Callback(this, &SweepResultDlg::updateData))));
}

void SweepResultDlg::onExit()
{
    Screen::onExit();
    // The map accepts touches again after each kind of sweep; only a tower sweep goes on to the
    // steps below.
    withView<PveMapListener>(kCampaignMapView, [](auto& map) { map.setPveMapViewAllowTouch(true); });
    // The tower's maze waits for onJumpOver, even if the player has closed this screen with the back key.
    if (sweptType() == eBattleType::towerSweep) {
        VermoskaManager::Instance()->onJumpOver();
        // sweptType() reads from ResultManager too, so the check above has to come before the
        // release.
        ResultManager::Instance()->ReleaseData();
    }
}

void SweepResultDlg::showTitle()
{
    auto* campaign = PveManager::Instance();
    auto [chapter, map, index] = campaign->getCurrentLocation();
    auto* stage = campaign->getStageInfo(chapter, map, index);
    // A plain sweep gets its number of fights as the title only if the stage is found and its
    // m_fightsMax isn't negative. Otherwise no branch fits and the title stays as the scene file
    // has it.
    if (sweptType() == eBattleType::sweep && stage && stage->m_fightsMax >= 0)
        scene()->setLableBMFont(
            "titlename", StringManager::Format(kTextSweepTimes, ResultManager::Instance()->getSweepTimes()));
    else if (sweptType() == eBattleType::towerSweep)
        scene()->setLableBMFont("titlename", kTextTowerSweep);
    else if (sweptType() == eBattleType::robberySweep)
        scene()->setLableBMFont("titlename", kTextRobberySweep);
}

void SweepResultDlg::updateScroll()
{
    auto& scroll = node<ScrollView>("scroll");
    m_content = Node::create();
    scroll.addChild(m_content);
    if (sweptType() == eBattleType::robberySweep)
        addRobbery();
    addGains();
    addGenerals();
    addDrops();
    // The blocks lie at negative heights below the node's origin, so the origin moves up to the
    // top edge of the content. With 900 of content, a block at -200 ends up at 700.
    m_content->setPositionY(m_height);
    scroll.setContentSize({ scroll.getViewSize().width, m_height });
    fitWindow(*scene(), "scroll");
    // Scrolls to the top: 900 of content in a view of 600 gives an offset of -300. The view's size
    // is read after fitWindow, so that a change made there counts.
    scroll.setContentOffset({ 0, scroll.getViewSize().height - m_height });
}

ZQCCBNode& SweepResultDlg::addBlock(const std::string& file)
{
    auto* block = make<ZQCCBNode>();
    block->initWithFile(file);
    // Anchored at its top left corner, a block hangs down from the depth reached so far, and the
    // next one starts at its lower edge.
    block->setAnchorPoint({ 0, 1 });
    block->setPositionY(-m_height);
    m_content->addChild(block);
    m_height += block->getContentSize().height;
    return *block;
}

void SweepResultDlg::addRobbery()
{
    auto* robbery = LueduoManager::Instance();
    auto& block = addBlock("publish/Common/UI/saodang_gainsuipian.ccbi");
    block.setChildVisible("grp_get", robbery->getGainFrag());
    block.setChildVisible("grp_no", !robbery->getGainFrag());
    for (auto* label : { "time0", "time1" })
        block.setLableTTF(label, robbery->getBatCnt());
    auto& wanted = robbery->getWantedPiece();
    if (auto* skill = SkillManager::Instance()->getSkillInfoById(wanted.getSkillID())) {
        // The id counts from 0, so id 0 is shown as the numeral for 1.
        auto& piece = ZQStringTool::GetChineseNumBySingleDigit(wanted.getFragID() + 1);
        block.setLableBMFont("suipian", format("%s.%s", skill->name(), piece));
        block.fitChildWidth("suipian", 280);
    }
}

void SweepResultDlg::addGains()
{
    auto& progress = ResultManager::Instance()->getUserExpRelated();
    m_gains = &addBlock("publish/Common/UI/saodang_top.ccbi");
    showMemberBonus(*m_gains, "silver");
    m_gains->setLableBMFont("lv", levelText(progress.level));
    m_gains->setProgress("progress", progress.exp_from);
}

// Lists only generals who have reached a new level.
void SweepResultDlg::addGenerals()
{
    constexpr int kInRow = 3;
    auto* result = ResultManager::Instance();
    int listed = 0;
    for (int index = 0; auto* general = result->getResultGeneralByIdx(index); ++index) {
        if (general->progress.levels_gained == 0)
            continue;
        // Counts the listed generals and not the index, so skipped ones leave no gap: the fourth
        // one listed is in column 0 again.
        const int column = listed++ % kInRow;
        auto& cell = addBlock("publish/Common/UI/saodang_gen.ccbi");
        // addBlock has put the cell on a line of its own, which is taken back for columns 1 and 2.
        // With cells 100 high and a row starting at 300, the second cell lands at -400 and raises
        // m_height to 500; m_height returns to 400 and the cell moves to 100 - 400 = -300, level
        // with the first.
        if (auto size = cell.getContentSize(); column > 0) {
            m_height -= size.height;
            cell.setPosition(float(column) * size.width, size.height - m_height);
        }
        if (auto* row = GeneralManager::Instance()->getGeneralInfoByID(general->general_id))
            cell.setLableTTF("name", row->name());
        cell.fitChildWidth("name", 130);
        placeBehind(cell, "arrow", "name");
    }
}

void SweepResultDlg::addDrops()
{
    constexpr int kInRow = 4;
    constexpr Size kCell { 133, 135 };
    constexpr float kNothingHeight = 80;
    auto* result = ResultManager::Instance();
    auto& caption = addBlock("publish/Common/UI/saodang_jianglipin.ccbi");
    int shown = 0;
    for (int index = 0; index < result->getRewardItemsNum(); ++index) {
        auto* drop = ResultDropItem::create(ResultDropItem::kSweep);
        // A reward that can't be shown takes up no place in the grid.
        if (!showDrop(drop, result->getRewardItemByIdx(index)))
            continue;
        const int column = shown++ % kInRow;
        // The first item of a row reserves the row's height. If the row starts at 400, m_height
        // becomes 535 and its items sit at 80 - 535 = -455, with x at 66.5, 199.5, 332.5 and
        // 465.5.
        if (column == 0)
            m_height += kCell.height;
        drop->setBtnEnable(true);
        drop->setBtnSwapEvent(false);
        drop->setPosition((float(column) + 0.5f) * kCell.width, 80 - m_height);
        m_content->addChild(drop);
    }
    caption.setChildVisible("nothing", shown == 0);
    if (shown == 0)
        m_height += kNothingHeight;
}

void SweepResultDlg::updateData()
{
    auto* result = ResultManager::Instance();
    rollExperience(*m_gains, "progress", result->getUserExpRelated(), Callback(this, &SweepResultDlg::showUpIcon));
    rollNumber(*m_gains, "exp", result->getRewardGenExpAdd());
    rollNumber(*m_gains, "yueli", result->getRewardExp());
    rollNumber(*m_gains, "silver", result->getRewardMoney());

    if (auto* tower = VermoskaManager::Instance();
        sweptType() == eBattleType::towerSweep && tower->isInJump() && YuanManager::Instance()->getNeedShowLevelUp()) {
        tower->clearInJump();
        showNewLevelAndTitle();
    }
}

void SweepResultDlg::showUpIcon()
{
    auto& progress = ResultManager::Instance()->getUserExpRelated();
    m_gains->setChildVisible("upicon", true);
    m_gains->setLableBMFont("lv", levelText(progress.level + progress.levels_gained));
}

/*
 * Keeps the battle values that the HUD polls and lays out the column of portraits. Score increases
 * are queued until the HUD has shown them, while rage and turn values are simply overwritten. For
 * the turn order, portraits are added first, InitView then builds the border and places them, and
 * later deaths or new orders go through ReSortAndShow. The portraits are owned here, whereas panel
 * and border are weak references to nodes of the scene graph.
 */
#include "Battle/render/battle_ui/BattleUIManager.h"

#include "Battle/BattleMovie.h"
#include "Battle/render/battle_ui/BattleHead.h"
#include "Battle/render/battle_ui/BattleUI.h"
#include "Battle/render/battle_ui/BattleUI_SpeedOrder.h"
#include "Battle/render/BattleScene.h"
#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "ModelManager/campaign/ResultManager.h"

#include <algorithm>

using namespace engine;

BattleUIManager::BattleUIManager() = default;
BattleUIManager::~BattleUIManager() = default;

BattleUIManager* BattleUIManager::Instance()
{
    if (!_instance)
        _instance = new BattleUIManager;
    return _instance;
}

void BattleUIManager::Destroy()
{
    delete std::exchange(_instance, nullptr);
}

void BattleUIManager::changeScore(int score)
{
    if (score <= m_score)
        return;
    // Queues the difference, not the total: a change from 100 to 250 adds 150. The score minus the
    // queue is therefore what the HUD has finished showing.
    m_additions.push_back(int64_t(score) - m_score);
    m_score = score;
}

void BattleUIManager::ResetSocre()
{
    // A change that is still pending would otherwise write the old score after the reset.
    m_pending.cancel();
    m_score = 0;
    m_additions.clear();
}

void BattleUIManager::SetRateValueAndScoreAndDelay(int rage, int score, float delay)
{
    m_pendingRage = rage;
    m_pendingScore = score;
    if (!m_pending.pending())
        m_pending.after(delay, [this] { HandleSetRateAndScore(); });
    // Hiding the bar doesn't wait for the delay, unlike the values themselves.
    if (auto* hud = BattleMovie::Instance()->getUI(); hud && rage < 0)
        hud->setLianXieVisibale(false);
}

void BattleUIManager::HandleSetRateAndScore()
{
    changeScore(m_pendingScore);
    changeRageRatio(m_pendingRage);
}

void BattleUIManager::DieDropItems(Point origin)
{
    // Counted before the early return, so that the last enemy is recognised even if earlier deaths
    // dropped nothing.
    ++m_deadEnemies;
    auto* scene = BattleMovie::Instance()->getScene();
    auto& results = *ResultManager::Instance();
    if (!scene || results.getDropLeftCnt() <= 0 || m_enemies <= 0)
        return;
    Random::seed(int32_t(Clock::seconds()));
    // The upper limit of the share grows with the deaths. With 5 enemies, the second death gives
    // 0, 0.2 or 0.4 and the fifth gives 1.
    float share = m_deadEnemies >= m_enemies ? 1 : float(Random::next() % (m_deadEnemies + 1)) / float(m_enemies);
    scene->dropItems(results.getDropsByRatio(share), origin);
}

void BattleUIManager::AddBattleHead(int slot, int id)
{
    m_heads.emplace_back(BattleHead::create(slot, id));
}

BattleHead* BattleUIManager::GetBattleHead(int slot) const
{
    auto found = std::ranges::find(m_heads, slot, [](auto& head) { return head->getSlot(); });
    return found == m_heads.end() ? nullptr : found->get();
}

void BattleUIManager::SetHeadAttack(int slot, bool acting)
{
    auto* head = GetBattleHead(slot);
    if (!head)
        return;
    // Clears the other portraits first, so that at most one is marked. Ending a turn touches only
    // the actor's own portrait.
    if (acting)
        for (auto& other : m_heads)
            other->setHeadSelectedState(false);
    head->setHeadSelectedState(acting);
}

void BattleUIManager::SetHeadDie(int slot)
{
    // The check for IsAlive keeps a second report of the same death from starting the animation
    // again. The callback asks for Instance() when it runs, since this manager may have been
    // replaced by then.
    if (auto* head = GetBattleHead(slot); head && head->IsAlive())
        head->RunDieAction(m_listShown, [] { Instance()->ReSortAndShow(); });
}

void BattleUIManager::deleteDeadHead()
{
    std::erase_if(m_heads, [](auto& head) { return !head->IsAlive(); });
}

void BattleUIManager::RemoveAllHeads()
{
    if (m_border)
        m_border->removeFromParent();
    m_border = nullptr;
    m_heads.clear();
    m_order.clear();
}

void BattleUIManager::setSpeedPosArray(std::span<const int> slots)
{
    if (slots.empty())
        return;
    m_order.assign(slots.begin(), slots.end());
    // Before InitView has built a border, the order is only stored; InitView sorts by it later.
    if (m_border)
        ReSortAndShow();
}

int BattleUIManager::isIdInArray(int slot) const
{
    return int(std::ranges::find(m_order, slot) - m_order.begin());
}

void BattleUIManager::rejustSpeedHeadsArray()
{
    // Slots missing from the order get its size as index and so go last, keeping their relative
    // order. With the order 3, 1, portraits for 1, 2, 3 become 3, 1, 2.
    std::ranges::stable_sort(m_heads, {}, [this](auto& head) { return isIdInArray(head->getSlot()); });
}

int BattleUIManager::getHeadW() const
{
    return m_headWidth ? m_headWidth : BattleHead::kUsualWidth;
}

Point BattleUIManager::headPosition(int index) const
{
    // Four portraits 46 wide give a top of 92, so they sit at 92, 46, 0 and -46, all at x = -55.
    int top = int(m_heads.size()) * m_headWidth / 2;
    return { float(int(-m_headWidth * 1.2)), float(top - index * m_headWidth) };
}

Rect BattleUIManager::borderRect() const
{
    return { float(-m_headWidth - m_buttonWidth / 2), 0, 2.f * m_headWidth, (m_heads.size() + 1.f) * m_headWidth };
}

void BattleUIManager::InitView()
{
    if (!m_panel)
        return;
    // Sorting comes first, because the width is taken from the front portrait and the places
    // follow from the index.
    rejustSpeedHeadsArray();
    // `from` is the border's position before the widths change. The new border starts there, and slides to its new
    // position.
    auto from = borderRect().origin;
    m_headWidth = m_heads.empty() ? BattleHead::kUsualWidth : m_heads.front()->getHeadW();
    m_buttonWidth = m_panel->getBtnW();

    if (m_border)
        m_border->removeFromParent();
    m_border = BattleHeadBorder::create({ from, borderRect().size });
    for (int index = 0; auto& head : m_heads) {
        // A node has one parent at a time, so each portrait leaves the old border before it joins
        // the new one. m_heads keeps it alive in between.
        head->removeFromParent();
        head->setPosition(headPosition(index++));
        m_border->addChild(head, 1);
    }
    m_panel->addColumn(m_border);
    ReSortAndShow();
}

void BattleUIManager::ReSortAndShow()
{
    rejustSpeedHeadsArray();
    // Dead portraits must leave the scene before they are erased from m_heads, as they can't be
    // reached through it afterwards. One that is still fading goes too.
    for (auto& head : m_heads)
        if (!head->IsAlive())
            head->removeFromParent();
    deleteDeadHead();
    for (int index = 0; auto& head : m_heads)
        head->RunRejustPos(headPosition(index++));
    if (m_border)
        m_border->runResize(borderRect());
}

void BattleUIManager::setSpeedListRoot(BattleUI_SpeedOrder* panel)
{
    m_panel = panel;
}

BattleUI_SpeedOrder* BattleUIManager::getSpeedListRoot() const
{
    return m_panel;
}

void BattleUIManager::setSpeedListRootVisible(bool visible)
{
    if (m_panel)
        m_panel->setVisible(visible);
}

void BattleUIManager::onShowSpeedList()
{
    if (m_panel)
        m_panel->onShowSpeedList();
}

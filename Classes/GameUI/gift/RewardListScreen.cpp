/*
 * Fills a list with the rewards of one menu and asks the GiftManager for a reward when its button
 * is tapped. showRewards copies the menu's rows into m_rows, and the list takes its row count and
 * contents from that copy. The reply arrives in onFetchResult while this screen is the manager's
 * delegate, and a result of 1 leads to a refresh.
 */
#include "GameUI/gift/RewardListScreen.h"

#include "GameUI/common/Arrange.h"
#include "GameUI/gift/GiftEventCell.h"

#include <algorithm>

using namespace engine;

bool RewardListScreen::loadRewardScene(const std::string& path, Point textsMeet)
{
    if (!loadScene(path))
        return false;
    m_textsMeet = textsMeet;
    auto fill = [this](GiftEventCell& cell, int index) {
        auto& row = m_rows[size_t(index)];
        // The handler holds its own type and index, because showRewards replaces m_rows and a
        // reference to the row would dangle.
        cell.setEventInfo(row, [this, type = row.type, entry = row.index] { onEventBtn(type, entry); });
    };
    showList<GiftEventCell>("thetable",
        { .cellSize = GiftEventCell::kSize,
            .count = [this] { return int(m_rows.size()); },
            .fill = fill,
            .ifEmpty = &node("empty") });
    return true;
}

void RewardListScreen::onEnter()
{
    GiftManager::Instance()->setGiftDelegate(this);
    Screen::onEnter();
}

void RewardListScreen::onExit()
{
    Screen::onExit();
    GiftManager::Instance()->clearGiftDelegate(this);
}

// Updates the list, because the player may have claimed rewards on a screen above this one.
void RewardListScreen::onForGround()
{
    GiftManager::Instance()->setGiftDelegate(this);
    refresh();
}

void RewardListScreen::showRewards(GiftManager::Type type)
{
    m_rows = GiftManager::Instance()->getShownRows(type);
    showTexts(GiftManager::Instance()->getTexts(type));
    reloadList("thetable");
    // m_shown is empty before the first call and so differs from any type, which makes the first
    // menu scroll too.
    if (std::exchange(m_shown, type) != type)
        scrollToUnclaimed();
}

void RewardListScreen::showTexts(const GiftManager::Texts& texts)
{
    const bool alone = texts.second.empty();
    showOrHide(*scene(), "des1", texts.first);
    showOrHide(*scene(), "des2", texts.second);
    node("des1").setAnchorPoint({ alone ? 0.5f : 1, 0.5f });
    node("des1").setPosition({ alone ? 0 : m_textsMeet.x, m_textsMeet.y });
    constexpr float kHalfWidth = 290, kGap = 12;
    // With m_textsMeet.x at 50, "des1" gets 290 + 50 = 340 and "des2" gets 290 - 50 - 12 = 228. A
    // text that stands alone gets 580.
    scene()->fitChildWidth("des1", kHalfWidth + (alone ? kHalfWidth : m_textsMeet.x));
    scene()->fitChildWidth("des2", kHalfWidth - m_textsMeet.x - kGap);
}

void RewardListScreen::scrollToUnclaimed()
{
    auto open = std::ranges::find_if(m_rows, [](auto& row) { return row.state != ZQRewardItemInfo::kClaimed; });
    // With 10 rows and the first unclaimed one at index 3, 7 rows remain, and the offset puts that
    // row at the top of the view as far as clampOffset permits. If all are claimed, the full count
    // is used and the list starts at its first row.
    const auto rowsFromThere = open == m_rows.end() ? std::ssize(m_rows) : m_rows.end() - open;
    auto& list = node<ZQTableView>("thetable");
    list.setContentOffset(
        list.clampOffset({ 0, list.getViewSize().height - float(rowsFromThere) * GiftEventCell::kSize.height }));
}

void RewardListScreen::onEventBtn(GiftManager::Type type, int index)
{
    GiftManager::Instance()->requestFetch(type, index);
}

void RewardListScreen::onFetchResult(int result)
{
    if (result == 1)
        refresh();
}

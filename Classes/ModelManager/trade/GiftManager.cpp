/*
 * Combines the reward table with the flags from the server into menus of rewards, and tracks
 * claims and the activities for buying gold. A sync message rebuilds the menus' rows from the
 * table, so the table must be loaded before the message arrives. Screens then read the rows,
 * filtered by the player's level at that moment. requestFetch remembers a claim, and
 * parseFetchData_dynamic uses it to mark the row and tells the registered screen.
 */
#include "ModelManager/trade/GiftManager.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "Model/reward.pb.h"
#include "ModelManager/activities/ActivityRequests.h"
#include "ModelManager/Character.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"
#include "network/protocol/RewardMessages.h"

#include <algorithm>

using CProto::bit;
using enum CProto::USER_REWARD_TYPE;

namespace {

// The menus in their order on the screen. The monthly card is missing, because the game never offers its menu.
constexpr GiftManager::Type kMenuOrder[] = { login, levelUp, limitedLogin, loginSeries };

// Fills in a row's state and rewards. Rows with an index below 1 have no flags from the server, and stay empty.
void fillRow(ZQRewardItemInfo& row, const reward::reward_item_list& awards, const CProto::RewardBits& bits)
{
    if (row.index < 1)
        return;
    // Bit 0 belongs to index 1, so the reward for level 10 has bit 9. The claimed flag is tested
    // first, because a claimed reward may still have its earned flag and must not become claimable
    // again.
    if (bit(bits.claimed, row.index - 1))
        row.state = ZQRewardItemInfo::kClaimed;
    else if (bit(bits.earned, row.index - 1))
        row.state = ZQRewardItemInfo::kClaimable;
    for (auto& award : awards.award())
        if (award.type() != kRewardNothing)
            row.rewards.push_back({ award.id(), award.type(), award.num(), award.viplevel(), award.vipmul() });
}

// Returns the first row of this type, whereas getRewardActivityDecsById returns the last one.
const reward::reward_activity_list* firstActivity(const reward::rewardlist& table, GiftManager::Type type)
{
    return firstWith(table.rewardactivitylist(), &reward::reward_activity_list::id, int(type));
}

}

// Both limits are included. The level is read on each call, so a row can appear or disappear when
// the player gains a level, without a new message.
bool ZQRewardItemInfo::isShown() const
{
    int level = Character::Instance()->getLevel();
    return levelMin <= level && level <= levelMax;
}

GiftManager* GiftManager::Instance()
{
    static GiftManager manager;
    return &manager;
}

GiftManager::GiftManager()
    : m_table(std::make_unique<reward::rewardlist>())
{
}

GiftManager::~GiftManager() = default;

// Applies a sync message, which may be partial. The bits of `present` say which parts it has: the
// types of the menus for their rows, and 4 to 7 for the rest. Parts that are missing keep their
// earlier values.
void GiftManager::parseRewardData_dynamic(const CProto::ZQCMD_REWARD_SYNCSC& message)
{
    auto tells = [&](int part) { return bit(message.present, part); };
    // Without `menus_on`, the message says nothing about which menus are offered. They stay as
    // they are, and so do the days of the monthly card.
    bool tellsMenus = !message.menus_on.empty();

    for (Type type : kMenuOrder) {
        auto& menu = m.menus[int(type)];
        if (tells(int(type)) && tellsMenus)
            menu.shown = bit(message.menus_on, int(type));
        // If the selected menu disappears, nothing is selected. But loginSeries stays selected, because it also has its
        // own popup.
        if (!menu.shown && m.currentMenu == type && type != loginSeries)
            m.currentMenu = none;
        // Rows are rebuilt even if the menu isn't shown, since its contents can be read anyway.
        if (tells(int(type)))
            rebuild(type, message.menus[int(type)]);
    }
    if (tells(4)) {
        m.chargeActivity = message.first_charge != 0;
        m.chargeTotal = message.charged_gold;
    }
    if (tells(5))
        m.openTest = uint8_t(message.second_charge);
    if (tells(6))
        m.recharged = message.purchased != 0;
    if (tells(7) && tellsMenus)
        m.monthCardDays = message.monthly_card_days;
}

// Replaces all rows of a menu, including their states. A claim that was marked locally therefore
// lasts only until the next message for this menu, whose flags then decide.
void GiftManager::rebuild(Type type, const CProto::RewardBits& bits)
{
    auto& menu = m.menus[int(type)];
    menu.rows.clear();
    // Adds a row to the menu. If the table doesn't have the row's rewards, adds nothing and returns false. The code
    // below then adds no further rows.
    auto add = [&](ZQRewardItemInfo row, int awardList) {
        // The rewards are looked up before the row is added, so a failure leaves no incomplete row
        // behind.
        auto* awards = getRewardItemListByRewardId(awardList);
        if (awards)
            fillRow(menu.rows.emplace_back(std::move(row)), *awards, bits);
        return awards != nullptr;
    };

    // Level rewards have their own table, with the level as the index. The limits of -1 and 10000
    // are there to let every player see these rows. This menu gets no texts.
    if (type == levelUp) {
        for (auto& step : m_table->rewardleveluplist())
            if (!add({ .type = type, .index = step.level(), .levelMax = 10000, .levelMin = -1 }, step.awardlist_id()))
                break;
        return;
    }
    if (auto* activity = firstActivity(*m_table, type))
        menu.texts = { activity->des1(), activity->des2(), activity->des3() };
    // Steps of other activities fail the first condition and are skipped. Only a step of this type
    // whose rewards are missing ends the loop.
    for (auto& step : m_table->rewardloginlist())
        if (step.activity_id() == int(type)
            && !add({ type, step.days(), step.level_limit_up(), step.level_limit_down() }, step.awardlist_id()))
            break;
}

// Returns a reference, so the empty menu is static and outlives the call.
const GiftManager::Menu& GiftManager::menuOf(Type type) const
{
    static const Menu empty;
    auto* menu = atIndex(m.menus, int(type));
    return menu ? *menu : empty;
}

int GiftManager::getCommonGiftTypeCount() const
{
    return int(std::ranges::count_if(m.menus, &Menu::shown));
}

GiftManager::Type GiftManager::getCommonGiftMenuTypeByIndex(int index) const
{
    int position = 0;
    // The position only advances at menus that are shown. If those are levelUp and loginSeries,
    // index 0 gives levelUp, 1 gives loginSeries, and 2 falls through to login.
    for (Type type : kMenuOrder)
        if (menuOf(type).shown && position++ == index)
            return type;
    return login;
}

bool GiftManager::isCommonGiftSubMenuShown(Type type) const
{
    return menuOf(type).shown;
}

std::optional<std::string> GiftManager::getGiftMenuTitle(Type type) const
{
    if (type == levelUp)
        return StringManager::GetString(kTextLevelGifts);
    // A type counts as having a menu if it has an icon. Giving another type an icon would
    // therefore also let it have a title.
    bool hasMenu = !getGiftMenuIconFullPath(type).empty();
    auto* activity = hasMenu ? firstActivity(*m_table, type) : nullptr;
    return activity ? std::optional(activity->des1()) : std::nullopt;
}

std::string GiftManager::getGiftMenuIconFullPath(Type type)
{
    switch (type) {
    case levelUp:
    case login:
    case limitedLogin:
    case monthlyCard: return "home_ic_kaifulibao.png";
    case loginSeries: return "home_ic_denglulingjiang.png";
    default: return {};
    }
}

// Returns copies, so the caller's rows survive a rebuild of the menu but don't follow later
// changes of state.
std::vector<ZQRewardItemInfo> GiftManager::getShownRows(Type type) const
{
    std::vector<ZQRewardItemInfo> rows;
    std::ranges::copy_if(menuOf(type).rows, std::back_inserter(rows), &ZQRewardItemInfo::isShown);
    return rows;
}

GiftManager::Texts GiftManager::getTexts(Type type) const
{
    return menuOf(type).texts;
}

bool GiftManager::isHasCommonGift_subMenu(Type type) const
{
    return std::ranges::any_of(
        menuOf(type).rows, [](auto& row) { return row.state == ZQRewardItemInfo::kClaimable && row.isShown(); });
}

bool GiftManager::isHasCommonGift_main() const
{
    return std::ranges::any_of(kMenuOrder, [this](Type type) { return isHasCommonGift_subMenu(type); });
}

void GiftManager::requestFetch(Type type, int index)
{
    // Negative indexes send nothing and leave the remembered claim alone.
    if (index < 0)
        return;
    // The handler of the reply reads only a result from it, so the type and index are kept here to
    // find the row again.
    m.claimedType = type;
    m.claimedIndex = index;
    DataPacketFactory::SendFetchGift(type, index);
}

void GiftManager::parseFetchData_dynamic(const CProto::ZQCMD_GET_REWARDSC& reply)
{
    // Several rows can have the same index but different level ranges, so the row must also be
    // visible. If day 3 has one row for levels 1 to 30 and one for 31 to 60, a player at level 40
    // marks the second.
    if (auto* menu = atIndex(m.menus, int(m.claimedType)); menu && reply.result == 1)
        if (auto* row = firstWhere(menu->rows, [this](auto& r) { return r.index == m.claimedIndex && r.isShown(); }))
            row->state = ZQRewardItemInfo::kClaimed;
    // The screen also hears about failures. The row is updated first, so that the screen can read
    // the new state in its callback.
    if (m.delegate)
        m.delegate->onFetchResult(reply.result);
}

void GiftManager::clearGiftDelegate(GiftDelegate* delegate)
{
    if (m.delegate.get() == delegate)
        m.delegate = nullptr;
}

// The first activity takes precedence if both are running. A claimed reward of the second still
// counts as running here, unlike in isShowChong: with kOpenTestClaimed alone, this returns
// secondCharge, but isShowChong returns false.
GiftManager::Type GiftManager::getCurChargeActivityType() const
{
    return m.chargeActivity ? firstCharge : m.openTest != kNoOpenTest ? secondCharge : none;
}

bool GiftManager::isShowChong() const
{
    return m.chargeActivity || (m.openTest != kNoOpenTest && m.openTest != kOpenTestClaimed);
}

const reward::reward_item_list* GiftManager::getRewardItemListByRewardId(int id) const
{
    return firstWith(m_table->rewarditemlist(), &reward::reward_item_list::awardlist_id, id);
}

const reward::reward_activity_list* GiftManager::getRewardActivityDecsById(int type) const
{
    const reward::reward_activity_list* last = nullptr;
    for (auto& activity : m_table->rewardactivitylist())
        if (activity.id() == type)
            last = &activity;
    return last;
}

// Returns the first award list that exists for secondCharge. Unlike in rebuild, a step with a
// missing list is passed over and the search goes on.
const reward::reward_item_list* GiftManager::getGcRewardItemList() const
{
    for (auto& step : m_table->rewardloginlist())
        if (step.activity_id() == int(secondCharge))
            if (auto* awards = getRewardItemListByRewardId(step.awardlist_id()))
                return awards;
    return nullptr;
}

int GiftManager::readLocalData()
{
    return ModelParseUtil::loadTable(*m_table);
}

void GiftManager::ReleaseData()
{
    // Resets everything about the player at once, including the registered screen, and the monthly
    // card's days go back to -1. A new field in Player needs no extra line here.
    m = {};
    m_table->Clear();
}

/*
 * Draws one row for any of the four lists. Each setData function fetches the record of its row,
 * lets showOnly() pick the group of nodes, and then fills in the player and the group's own nodes.
 * Rows are reused, so texts, colours and button states are set on every call, even to their usual
 * values. Button handlers keep a guid instead of a pointer to the record, because the manager's
 * lists can change while the row exists.
 */
#include "GameUI/Friend/FriendCell.h"

#include "Base/TextIds.h"
#include "engine/base/clock.h"
#include "Extensions/UntrustedText.h"
#include "Extensions/ZQText.h"
#include "Framework/CGame.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/PlayerRow.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/people/SocialRequests.h"

#include <tuple>

using namespace engine;
using CProto::eFriendOperation;

namespace {

constexpr int kOnlineNow = -1;

auto friendOperation(eFriendOperation operation, uint64_t guid)
{
    return [=] { DataPacketFactory::SendFriendOperation(operation, guid); };
}

// Returns an empty string for an unknown value.
std::string lastOnlineText(int since)
{
    // 0 means under a minute, 1 to 24 are hours, and 25 to 54 are days counted from 24: 24 gives
    // 24 hours, 27 gives 3 days and 54 gives 30 days.
    constexpr int kHours = 24, kDays = 30;
    auto text = StringManager::GetString;
    if (since == kOnlineNow)
        return text(kTextOnline);
    // kOnlineNow is negative too, so it has to be handled before this check.
    if (since < 0 || since > kHours + kDays)
        return "";
    if (since == 0)
        return text(kTextUnderAMinute) + text(kTextAgo);
    return since <= kHours ? std::to_string(since) + text(kTextHours) + text(kTextAgo)
                           : std::to_string(since - kHours) + text(kTextDays) + text(kTextAgo);
}

}

void FriendCell::setData_normalCell(int row)
{
    auto* player = FriendManager::Instance()->getFriendInfoBySortIndex(row);
    // A null record hides the row and must end the function here, since the lines below read the
    // record.
    if (!showOnly("grp_friend", player))
        return;
    const uint64_t guid = player->guid;
    showPlayer(player, true);
    showLastOnline(guid);
    showSparring(guid);

    const bool given = player->present == 1;
    placeButton("give", kRowButton, given ? kTextPresentSent : kTextSendPresent,
        friendOperation(eFriendOperation::givePresent, guid))
        .setBtnEnable(kRowButton.button, !given);
}

void FriendCell::setData_newCell(int row)
{
    auto* player = FriendManager::Instance()->getFriendNewInfoByIndex(row);
    if (!showOnly("grp_request", player))
        return;
    showPlayer(player);
    scene()->setLableTTF("label_request", kTextWantsFriendship);
    placeButton("accept", kRowButton, kTextAcceptFriend, friendOperation(eFriendOperation::accept, player->guid));
    bind("btn_ignore", friendOperation(eFriendOperation::ignore, player->guid));
}

void FriendCell::setData_eventCell(int row)
{
    constexpr int kWidth = 440, kFontSize = 24, kTwoLines = 60;
    auto* friends = FriendManager::Instance();
    // Reverses the order, so that row 0 shows the last event: with 5 events, row 0 shows event 4
    // and row 4 shows event 0.
    auto* event = friends->getFriendEventInfoByIndex(friends->GetFriendEventCount() - 1 - row);
    if (!showOnly("grp_event", event))
        return;
    // The player may no longer be a friend; showPlayer() accepts the null and draws a default
    // head.
    showPlayer(friends->getFriendInfoByGuid(event->guid));
    const std::string told(event->event_des.begin(), event->event_des.end());
    fillPlaceholder(*scene(), "event_text", ZQText::Create(asMarkup(told, kInk), kWidth, kFontSize, kInk, kTwoLines));
    scene()->setLableTTF("label_time", getDayTime(event->time, CGame::Instance()->GetTime()));
}

void FriendCell::setData_presentCell(int row)
{
    auto* friends = FriendManager::Instance();
    auto* present = friends->getFriendPresentInfoByIndex(row);
    if (!showOnly("grp_present", present))
        return;
    showPlayer(friends->getFriendInfoByGuid(present->guid));
    scene()->setLableTTF("label_day", present->earlier ? kTextEarlier : kTextToday);
    placeButton("claim", kRowButton, kTextClaimPresent,
        [giver = present->guid] { DataPacketFactory::SendFriendGetPresent(false, giver); });
}

std::string FriendCell::getDayTime(int64_t time, int64_t now)
{
    const auto then = Clock::local(time), today = Clock::local(now);
    // Compares the year first: day 364 of year 123 is earlier than day 0 of year 124, though its
    // day number is larger. A time on a later day than now counts as today.
    const bool isToday = std::tie(then.tm_year, then.tm_yday) >= std::tie(today.tm_year, today.tm_yday);
    return format(
        "%s %d:%02d", StringManager::GetString(isToday ? kTextToday : kTextEarlier), then.tm_hour, then.tm_min);
}

// Shows one group of the row's nodes and hides the others. If `exists` is false, hides the whole row, because the list
// can have more rows than the player has friends.
bool FriendCell::showOnly(std::string_view group, bool exists)
{
    scene()->setVisible(exists);
    for (auto* each : { "grp_friend", "grp_request", "grp_event", "grp_present" })
        scene()->setChildVisible(each, each == group);
    return exists;
}

void FriendCell::showPlayer(const CProto::stFriendDataProto* player, bool withPower)
{
    PlayerRow::Player shown;
    // Only the friend list passes the power; the other lists pass -1.
    if (player)
        shown = { player->guid, std::string(player->name), player->faceID, player->level, player->viplevel,
            withPower ? player->power : -1 };
    PlayerRow::show(*scene(), shown, { .friendMark = "" });
    scene()->setChildVisible("sprite_friend", false);
    // Replaces what PlayerRow::show() drew for the empty player, so it has to come after that
    // call.
    if (!player) {
        scene()->setSpriteFrame("headimg", markFrame(GeneralManager::getTxDefaultkuangFullPath()));
        scene()->setLableTTF("labelLv", "");
    }
    bind("btn_head", [guid = shown.guid] { PlayerRow::open(guid); });
}

void FriendCell::showLastOnline(uint64_t guid)
{
    const int since = FriendManager::Instance()->getFriendOnlineTimeByGuid(guid);
    const auto text = lastOnlineText(since);
    scene()->setChildVisible("grp_online", !text.empty());
    scene()->setLableTTF("online", text);
    scene()->setLableTTFColor("online", since == kOnlineNow ? Color { 0, 255, 0 } : Color { 166, 166, 166 });
}

void FriendCell::showSparring(uint64_t guid)
{
    const bool resting = FriendManager::Instance()->isFightInCD(guid);
    placeButton("spar", kRowButton, resting ? kTextResting : kTextSparring, [this, guid] {
        FriendManager::Instance()->sendFriendFight(guid);
        // Draws the button again at once, so a rest that begins with this request shows without a
        // refresh of the list.
        showSparring(guid);
    }).setBtnEnable(kRowButton.button, !resting);
}

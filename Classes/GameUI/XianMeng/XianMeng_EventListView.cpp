/*
 * Shows the league's events in a table that reads them from XianMengDPManager. init() gives the
 * table a function for the number of rows and showLeagueEvent() for their content. Both read the
 * same list of events, and a row's index is the event's position in it.
 */
#include "GameUI/XianMeng/XianMeng_EventListView.h"

#include "engine/base/clock.h"
#include "Extensions/UntrustedText.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ZQIconNode.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/people/FriendManager.h"

using namespace engine;

namespace {

std::string timeOfLeagueEvent(int64_t seconds)
{
    const auto local = Clock::local(seconds);
    char text[32];
    // strftime() returns the number of characters written, which becomes the length of the string.
    // A date with a four-digit year takes 19 characters and the terminator, so it fits into the 32
    // bytes.
    return { text, strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &local) };
}

void showLeagueEvent(SceneCell& row, int index)
{
    auto* event = atIndex(XianMengDPManager::Instance()->getLeagueInfo().events, index);
    if (!event)
        return;
    auto& file = *row.scene();
    showUntrustedLine(file, "content_label", event->text, 780); // this width is enough for two lines
    file.setLableTTF("time_label", timeOfLeagueEvent(event->time));
    // For an event about a building, the guid isn't looked up among the friends.
    file.setChildVisible(
        "friend_icon", !event->about_building && FriendManager::Instance()->getFriendInfoByGuid(event->guid));

    auto* icon = fillPlaceholder(file, "head_icon", ZQIconNode::createForRow());
    if (!icon)
        return;
    // The same icon field holds a building's picture or a player's, so this flag must be checked
    // before the field is used.
    if (event->about_building)
        icon->setBuildIcon(event->icon);
    else
        icon->setPlayerIcon(event->guid, event->icon, "");
}

}

bool XianMeng_EventListView::init()
{
    if (!loadScene("publish/xianmeng/liebiao_eventnews_bg.ccbi"))
        return false;
    bind("backbtn", &Screen::close);
    showList<SceneCell>("list_table_02",
        { .file = "publish/xianmeng/liebiao_eventnews_list.ccbi",
            .cellSize = { 600, 135 },
            .order = TableView::BottomUp,
            .count = [] { return XianMengDPManager::Instance()->getLeagueInfo().events.size(); },
            .fill = showLeagueEvent,
            .ifEmpty = &node("empty") });
    return true;
}

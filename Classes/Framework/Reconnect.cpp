#include "Framework/Reconnect.h"

#include "engine/app/director.h"
#include "Framework/ZQView.h"
#include "network/commands/DataPacketHandler.h"
#include "network/DataPacketCache.h"

#include <map>
#include <string>

using namespace engine;

// Actions, keyed by the line of code that registered them. If the same line runs again, the new action replaces the old
// one.
using Actions = std::map<std::pair<std::string, unsigned>, std::function<void()>>;

static Actions& allThatTakeBack()
{
    static Actions all;
    return all;
}

static Actions& allThatDropMissing()
{
    static Actions all;
    return all;
}

static int returns = 0;
static bool toldAnew = false;
static bool toldAll = false; // whether the server has resent everything, and not only changes

static void doAll(const Actions& actions)
{
    for (auto& [place, action] : actions)
        action();
}

void onAnswersLost(std::function<void()> takeBack, std::source_location line)
{
    allThatTakeBack()[{ line.file_name(), line.line() }] = std::move(takeBack);
}

void onResynced(std::function<void()> dropMissing, std::source_location line)
{
    allThatDropMissing()[{ line.file_name(), line.line() }] = std::move(dropMissing);
}

void requestOnOpen(SceneOwnerBase& screen, const UiAction<>& question, std::source_location line)
{
    auto ask = question.on(&screen.asOwner());
    screen.listen(
        { kBackInGame }, [ask] { ask(); }, line);
    ask();
}

// The client sends this command only to its own listeners, right before it empties the list of pending requests. So
// each screen can still look up its own requests in the list.
static constexpr ServerCommand kLosingAnswers { 65002 };

void assumeDoneOnReconnect(
    SceneOwnerBase& screen, std::initializer_list<int> requests, const UiAction<>& asIfDone, std::source_location line)
{
    auto asked = std::make_shared<bool>();
    auto look = [asked, requests = std::vector(requests)] {
        for (int request : requests)
            *asked |= DataPacketCache::Instance()->isAwaited(request);
    };
    auto act = [asked, action = asIfDone.on(&screen.asOwner())] {
        if (std::exchange(*asked, false))
            action();
    };
    screen.listen({ kLosingAnswers }, look, line);
    screen.listen({ kBackInGame }, act, line);
}

void dropUnansweredRequests()
{
    DataPacketHandler::Instance()->tellListeners(kLosingAnswers);
    doAll(allThatTakeBack()); // before the requests are dropped, so that these actions can still look them up
    DataPacketCache::Instance()->dropUnansweredRequests();
}

static void gatherScreens(Node& node, std::vector<WeakRef<ZQView>>& screens)
{
    if (auto* screen = as<ZQView>(&node))
        screens.emplace_back(screen);
    for (auto& child : node.getChildren())
        gatherScreens(*child, screens);
}

// The references to the screens are weak, because the refresh of one screen may close or recreate another screen.
void refreshScreens()
{
    std::vector<WeakRef<ZQView>> screens;
    if (auto* scene = Director::get().getRunningScene())
        gatherScreens(*scene, screens);
    for (auto& screen : screens)
        if (Ref<ZQView> open = screen.get(); open && open->isRunning())
            open->refresh();
}

void reopenScreens()
{
    ++returns;
    toldAnew = true;
    toldAll = false;
    DataPacketHandler::Instance()->tellListeners(kBackInGame);
    refreshScreens();
}

bool isResyncing()
{
    return toldAnew;
}

void onReplyReceived()
{
    toldAnew = false;
}

void markResyncComplete()
{
    toldAll = true;
}

void finishResync()
{
    if (!toldAnew)
        return;
    if (toldAll)
        doAll(allThatDropMissing());
    refreshScreens();
    toldAnew = false;
}

bool ResyncedKeys::begin()
{
    if (toldAnew && std::exchange(m_return, returns) != returns)
        m_keys.clear();
    return toldAnew;
}

bool ResyncedKeys::lacks(int64_t key) const
{
    return m_return == returns && !m_keys.contains(key);
}

/*
 * Keeps a table of the messages still awaited, each with the time its wait began. A request resets
 * what was heard, each packet passes through `newsCame` before its handler may call `awaitNews`,
 * and once a tick `showLateNews` drops stale waits and refreshes the screens if the table has
 * changed.
 */
#include "Framework/LateNews.h"

#include "engine/base/clock.h"
#include "Framework/ComingBack.h"
#include "network/DataPacket.h"
#include "network/protocol/TipMessages.h"

#include <map>
#include <set>
#include <utility>

namespace {

struct AwaitedNews {
    double since = 0;
    bool mayBeRefused = false;
    bool operator==(const AwaitedNews&) const = default;
};

constexpr double kLongestSilence = 10; // seconds

// Whether the packet shows a text in the middle of the screen. Tips at the top concern all players.
bool isReason(DataPacket& packet)
{
    const auto command = packet.GetCmd();
    if (command != ZQCMD_SC_SYSTEM_TIP)
        return command == ZQCMD_SC_SYSTEM_DIALOG || command == ZQCMD_SC_SYSTEM_SPECIAL_DIALOG;
    auto* tip = static_cast<const CProto::ZQCMD_SC_SYSTEM_TIPSC*>(packet.GetServerPacket().body);
    return tip && tip->kind == 0;
}

}

// The commands received since the last request.
static std::set<unsigned> heardSince;
static bool isAnswerDue = false;
static struct {
    bool isAnswer = false, isReason = false;
} lastMessage;

static std::map<unsigned, AwaitedNews> awaited;

void awaitNews(ServerCommand news)
{
    // While a request is being sent, an answer is due, so the wait may end by a refusal. In the
    // reply's handler `newsCame` has already cleared the flag, so only the news or the time limit
    // ends it.
    if (!heardSince.contains(news))
        awaited[news] = { engine::Clock::steady(), isAnswerDue };
}

bool areNewsAwaited(ServerCommand news)
{
    return awaited.contains(news);
}

void expectNothingYet()
{
    heardSince.clear();
    isAnswerDue = true;
    lastMessage = {};
}

void newsCame(DataPacket& packet)
{
    heardSince.insert(packet.GetCmd());
    awaited.erase(packet.GetCmd());
    const auto before = std::exchange(lastMessage, { packet.GetSeqNo() != 0, isReason(packet) });
    isAnswerDue = isAnswerDue && !lastMessage.isAnswer;
    // Only neighbours count: a tip followed directly by the reply ends the wait, but with another
    // packet between them it goes on.
    if ((before.isAnswer || lastMessage.isAnswer) && (before.isReason || lastMessage.isReason))
        std::erase_if(awaited, [](auto& news) { return news.second.mayBeRefused; });
}

void showLateNews()
{
    static std::map<unsigned, AwaitedNews> shown;
    std::erase_if(awaited, [now = engine::Clock::steady()](auto& news) {
        return now < news.second.since || now - news.second.since > kLongestSilence;
    });
    // A wait that began and ended since the last tick leaves both tables equal, so nothing is
    // refreshed.
    if (std::exchange(shown, awaited) != awaited)
        refreshScreens();
}

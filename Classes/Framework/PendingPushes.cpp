#include "Framework/PendingPushes.h"

#include "engine/base/clock.h"
#include "Framework/Reconnect.h"
#include "network/DataPacket.h"
#include "network/protocol/TipMessages.h"

#include <map>
#include <set>
#include <utility>

namespace {

struct AwaitedPush {
    double since = 0;
    bool mayBeRefused = false;
    bool operator==(const AwaitedPush&) const = default;
};

constexpr double kLongestSilence = 10; // seconds

// Whether the packet shows a text in the middle of the screen, which may explain why the server has refused a request.
// Tips at the top don't count, since all players get them.
bool isReason(DataPacket& packet)
{
    const auto command = packet.GetCmd();
    if (command != ZQCMD_SC_SYSTEM_TIP)
        return command == ZQCMD_SC_SYSTEM_DIALOG || command == ZQCMD_SC_SYSTEM_SPECIAL_DIALOG;
    auto* tip = static_cast<const CProto::ZQCMD_SC_SYSTEM_TIPSC*>(packet.GetServerPacket().body);
    return tip && tip->kind == 0;
}

}

// The commands of all packets that have arrived since the last request.
static std::set<unsigned> heardSince;
static bool isAnswerDue = false;
static struct {
    bool isAnswer = false, isReason = false;
} lastMessage;

static std::map<unsigned, AwaitedPush> awaited;

void expectPush(ServerCommand push)
{
    if (!heardSince.contains(push))
        awaited[push] = { engine::Clock::steady(), isAnswerDue };
}

bool isPushPending(ServerCommand push)
{
    return awaited.contains(push);
}

void onRequestSent()
{
    heardSince.clear();
    isAnswerDue = true;
    lastMessage = {};
}

void onPushReceived(DataPacket& packet)
{
    heardSince.insert(packet.GetCmd());
    awaited.erase(packet.GetCmd());
    const auto before = std::exchange(lastMessage, { packet.GetSeqNo() != 0, isReason(packet) });
    isAnswerDue = isAnswerDue && !lastMessage.isAnswer;
    if ((before.isAnswer || lastMessage.isAnswer) && (before.isReason || lastMessage.isReason))
        std::erase_if(awaited, [](auto& push) { return push.second.mayBeRefused; });
}

void showPendingPushes()
{
    static std::map<unsigned, AwaitedPush> shown;
    std::erase_if(awaited, [now = engine::Clock::steady()](auto& push) {
        return now < push.second.since || now - push.second.since > kLongestSilence;
    });
    if (std::exchange(shown, awaited) != awaited)
        refreshScreens();
}

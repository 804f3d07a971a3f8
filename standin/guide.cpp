// How far a new player has been guided ("push 151 progress=3"). Each forced guide ends with a deed.

#include "standin/guide.h"

#include "network/protocol/GuideMessages.h"
#include "standin/campaign.h"
#include "standin/client.h"
#include "standin/formation.h"
#include "standin/generals.h"

#include <algorithm>

using namespace CProto;
using namespace standin;

namespace {

// Who gets this far has the guides before it behind him, too.
constexpr struct {
    int guide, map, stage;
} kGuidedStages[] = { { 1, 0, 0 }, { 2, 0, 1 }, { 3, 0, 2 }, { 4, 0, 3 }, { 6, 0, 4 }, { 7, 0, 5 }, { 8, 0, 6 },
    { 10, 0, 7 }, { 11, 0, 8 }, { 12, 0, 9 }, { 13, 0, 10 }, { 16, 1, 0 } };

bool hasDoneAsGuided(Player& player, int command)
{
    constexpr int kChangeFormation = 605, kDrawCard = 617;
    auto stands = [](auto& column) { return column.general >= 0; };
    auto practised = [](auto& own) { return own.second.practice > 0; };
    switch (player.guideProgress) {
    case 5: return std::ranges::count_if(player.state<Formation>().columns, stands) > 1;
    case 9: return std::ranges::any_of(player.state<Generals>().own, practised);
    case 14: return command == kDrawCard;
    case 15: return command == kChangeFormation;
    default: return false;
    }
}

void tellGuide(Client& client, const Rules::Values& values = {})
{
    if (auto progress = values.find("progress"); progress != values.end())
        client.player().guideProgress = uint16_t(std::stoi(progress->second));
    ZQCMD_NEWBIE_GUIDE_SYNSC state;
    state.progress = client.player().guideProgress;
    state.idvstates.setsize(8);
    std::ranges::fill(state.idvstates, uint8_t(0xFF));
    client.push(state);
}

}

void standin::followGuide(Client& client, int command)
{
    if (!client.isPlaying() || client.player().isOldHand || client.player().guideProgress > kLastForcedGuide)
        return;
    auto& player = client.player();
    int progress = player.guideProgress + hasDoneAsGuided(player, command);
    for (auto [guide, map, stage] : kGuidedStages)
        if (hasFinished(player, 0, map, stage))
            progress = std::max(progress, guide + 1);
    if (std::exchange(player.guideProgress, uint16_t(progress)) != progress)
        tellGuide(client);
}

void standin::addGuide(Rules& rules)
{
    rules.push(ZQCMD_NEWBIE_GUIDE_SYNSC::GetCommandID(), tellGuide);
    rules.onEnter([](Client& client) { tellGuide(client); });
}

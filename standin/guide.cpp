// How far a new player has been guided ("push 151 progress=3"). Each forced guide ends with a deed.

#include "standin/guide.h"

#include "ModelManager/Lookup.h"
#include "network/protocol/GuideMessages.h"
#include "standin/campaign.h"
#include "standin/client.h"
#include "standin/draws.h"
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

constexpr int kDressingGuide = 5, kPracticeGuide = 9, kDrawingGuide = 14, kExchangeGuide = 15;
constexpr int kCompanions[] = { 10, 20 }, kFirstCompanionColumn = 2; // the second stage brings them
constexpr int kFirstDrawn = 11;

bool hasDoneAsGuided(Player& player)
{
    auto practised = [](auto& own) { return own.second.practice > 0; };
    auto dressed = [&](auto& column) { return gainsInFormation(player, column.general) != std::array<uint32_t, 5> {}; };
    auto& generals = player.state<Generals>().own;
    auto& columns = player.state<Formation>().columns;
    switch (player.guideProgress) {
    case kDressingGuide: return std::ranges::any_of(columns, dressed);
    case kPracticeGuide: return std::ranges::any_of(generals, practised);
    case kDrawingGuide: return generals.contains(kFirstDrawn);
    case kExchangeGuide: return firstWith(columns, &Formation::Column::general, kFirstDrawn);
    default: return false;
    }
}

// The guides count on certain generals: the companions stand on the formation's second and third page, and the first
// card is somebody new.
void prepareGuide(Client& client)
{
    auto& player = client.player();
    if (player.guideProgress == kDrawingGuide)
        player.state<Draws>().next.push_front(kFirstDrawn);
    for (size_t column = kFirstCompanionColumn; int companion : kCompanions) {
        if (player.state<Generals>().own.contains(companion) && player.state<Formation>().columns[column].general < 0)
            player.edit<Formation>().columns[column].general = companion;
        ++column;
    }
    client.tellChanges();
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

void standin::followGuide(Client& client)
{
    if (!client.isPlaying() || client.player().isOldHand || client.player().guideProgress > kLastForcedGuide)
        return;
    auto& player = client.player();
    int progress = player.guideProgress + hasDoneAsGuided(player);
    for (auto [guide, map, stage] : kGuidedStages)
        if (hasFinished(player, 0, map, stage))
            progress = std::max(progress, guide + 1);
    if (std::exchange(player.guideProgress, uint16_t(progress)) == progress)
        return;
    prepareGuide(client);
    tellGuide(client);
}

void standin::addGuide(Rules& rules)
{
    rules.push(ZQCMD_NEWBIE_GUIDE_SYNSC::GetCommandID(), tellGuide);
    rules.onEnter([](Client& client) { tellGuide(client); });
    rules.answer(154, [](Client& client) { client.acknowledge(); }); // a later guide has been seen
}

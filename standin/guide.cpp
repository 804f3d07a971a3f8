// The player's progress in the forced guide, and the features that were explained. Test commands:
//     push guide progress=ThirdFight     sets the next step of the forced guide; "none" ends the guide
//     push guide unseen=Wards,Tower      sets which other guides the player hasn't seen yet; "none": all are seen

#include "standin/guide.h"

#include "Model/general.pb.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/GuideMessages.h"
#include "standin/campaign.h"
#include "standin/card_draws.h"
#include "standin/client.h"
#include "standin/formation.h"
#include "standin/generals.h"
#include "standin/names.h"
#include "standin/skills.h"

#include <algorithm>
#include <set>
#include <sstream>

using namespace CProto;
using namespace standin;

namespace {

// Winning one of these stages completes the guide in the same row, and all earlier guides.
constexpr struct {
    int guide, map, stage;
} kGuidedStages[] = { { kFirstFightGuide, 0, 0 }, { kSecondFightGuide, 0, 1 }, { kThirdFightGuide, 0, 2 },
    { kFourthFightGuide, 0, 3 }, { kFifthFightGuide, 0, 4 }, { kSixthFightGuide, 0, 5 }, { kSeventhFightGuide, 0, 6 },
    { kEighthFightGuide, 0, 7 }, { kNinthFightGuide, 0, 8 }, { kTenthFightGuide, 0, 9 }, { kFirstChestGuide, 0, 10 },
    { kSecondMapGuide, 1, 0 } };

// The generals who join the player before the second stage, and the formation's column for the first of them. The
// second general stands in the next column.
constexpr int kCompanions[] = { 10, 20 }, kFirstCompanionColumn = 2;
constexpr int kFirstDrawn = 11, kFirstToRest = kCompanions[1];

bool hasDoneAsGuided(Player& player)
{
    auto practised = [](auto& own) { return own.second.practice > 0; };
    auto dressed = [&](auto& column) { return gainsInFormation(player, column.general) != std::array<uint32_t, 5> {}; };
    auto& generals = player.state<Generals>().own;
    auto& columns = player.state<Formation>().columns;
    switch (player.guideProgress) {
    case kDressingGuide: return std::ranges::any_of(columns, dressed);
    case kPracticeGuide: return std::ranges::any_of(generals, practised);
    case kCardDrawGuide: return generals.contains(kFirstDrawn);
    case kNewFighterGuide: return firstWith(columns, &Formation::Column::general, kFirstDrawn);
    default: return false;
    }
}

// Prepares what the forced guide relies on. The generals who join during the guide must stand in the formation. The
// first card drawn must bring the general kFirstDrawn. She then replaces kFirstToRest in the formation, so she gets
// that general's level.
void prepareGuide(Client& client)
{
    auto& player = client.player();
    if (player.guideProgress == kCardDrawGuide)
        player.state<Draws>().next.push_front(kFirstDrawn);
    auto& own = player.state<Generals>().own;
    if (player.guideProgress == kNewFighterGuide && own.contains(kFirstDrawn) && own.contains(kFirstToRest))
        player.edit<Generals>().own.at(kFirstDrawn).level = own.at(kFirstToRest).level;
    for (size_t column = kFirstCompanionColumn; int companion : kCompanions) {
        if (own.contains(companion) && player.state<Formation>().columns[column].general < 0) {
            player.edit<Formation>().columns[column].general = companion;
            // Updates the generals' attributes and the player's power, because they depend on the formation.
            player.edit<Generals>();
        }
        ++column;
    }
    client.tellChanges();
}

// The guides to single features, which come after the forced guide. Each is shown once, and counts as seen as soon as
// its first step is shown.
struct SeenGuides {
    explicit SeenGuides(Player& player) { markAll(player.isAdvanced); }

    void markAll(bool seen)
    {
        bits.setsize(8);
        std::ranges::fill(bits, uint8_t(seen ? 0xFF : 0));
    }
    void mark(int guide, bool seen)
    {
        if (auto* byte = atIndex(bits, guide / 8))
            *byte = uint8_t(seen ? *byte | 1 << guide % 8 : *byte & ~(1 << guide % 8));
    }

    decltype(ZQCMD_NEWBIE_GUIDE_SYNSC::idvstates) bits;
    std::set<int> calledFor; // guides that the server has started since the player entered the game
};

void tellGuide(Client& client)
{
    ZQCMD_NEWBIE_GUIDE_SYNSC state;
    state.progress = client.player().guideProgress;
    state.idvstates = client.player().state<SeenGuides>().bits;
    client.push(state);
}

void seeGuide(Client& client, const ZQCMD_NEWBIE_IDV_GUIDE_FINISHCS& request)
{
    client.player().state<SeenGuides>().mark(request.guideid, true);
    client.acknowledge();
    tellGuide(client);
}

bool canSummon(Player& player)
{
    auto isWhole = [&](auto& soul) {
        return soul.second >= int(generalRow(player, soul.first).summon_num())
            && player.owned(Kind::General, soul.first) == 0;
    };
    return std::ranges::any_of(player.state<Generals>().souls, isWhole);
}

bool canFeedSkill(Player& player)
{
    return player.mayUse(kSkillUpgradeFeature) && player.state<Skills>().hasSpare();
}

// Guides that the server must start, because the client can't know when they're due. The message names a guide by its
// index in this array.
constexpr struct {
    int guide;
    bool (*isDue)(Player&);
} kCalls[] = { { kSummoningGuide, canSummon }, { kInnateSkillGuide, canFeedSkill } };

void callForGuides(Client& client)
{
    auto& seen = client.player().state<SeenGuides>();
    for (uint16_t code = 0; code < std::size(kCalls); ++code) {
        auto [guide, isDue] = kCalls[code];
        if (bit(seen.bits, guide) || seen.calledFor.contains(guide) || !isDue(client.player()))
            continue;
        seen.calledFor.insert(guide);
        ZQCMD_NEWBIE_GUIDE_NOFITYSC call;
        call.code = code;
        client.push(call);
    }
}

void pushGuide(Client& client, const Rules::Values& values)
{
    auto& player = client.player();
    if (auto progress = values.find("progress"); progress != values.end())
        player.guideProgress = uint16_t(progress->second == "none" ? kLastForcedGuide + 1 : guideOf(progress->second));
    if (auto unseen = values.find("unseen"); unseen != values.end()) {
        auto& seen = player.state<SeenGuides>();
        seen.markAll(true);
        seen.calledFor.clear();
        std::istringstream guides(unseen->second);
        for (std::string guide; std::getline(guides, guide, ',');)
            if (guide != "none")
                seen.mark(guideOf(guide), false);
    }
    tellGuide(client);
    if (client.isPlaying() && player.guideProgress > kLastForcedGuide)
        callForGuides(client);
}

}

void standin::followGuide(Client& client)
{
    if (!client.isPlaying())
        return;
    auto& player = client.player();
    if (player.guideProgress > kLastForcedGuide)
        return callForGuides(client);
    if (player.isAdvanced)
        return;
    int progress = player.guideProgress + hasDoneAsGuided(player);
    for (auto [guide, map, stage] : kGuidedStages)
        if (hasFinished(player, 0, map, stage))
            progress = std::max(progress, guide + 1);
    if (std::exchange(player.guideProgress, uint16_t(progress)) == progress)
        return;
    prepareGuide(client);
    tellGuide(client);
}

void standin::correctGuide(Client& client)
{
    client.player().state<SeenGuides>().calledFor.clear();
    ZQCMD_NEWBIE_FG_CORRECTIONSC place;
    place.progress = client.player().guideProgress;
    client.push(place);
}

void standin::addGuide(Rules& rules)
{
    rules.push<ZQCMD_NEWBIE_GUIDE_SYNSC>("guide", pushGuide);
    rules.onLogin([](Client& client) {
        client.player().state<SeenGuides>().calledFor.clear();
        tellGuide(client);
    });
    rules.answer(seeGuide);
}

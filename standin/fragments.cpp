// Fragments of skills: who owns which fragments, joining fragments to a skill, and the truce in which nobody can steal
// any. The test command "thief" makes another player try to steal a fragment.

#include "standin/fragments.h"

#include "Model/skill.pb.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/FragmentMessages.h"
#include "standin/client.h"
#include "standin/mail.h"
#include "standin/requests.h"
#include "standin/simulated_players.h"
#include "standin/skills.h"

#include <algorithm>

using namespace CProto;
using namespace standin;

namespace {

// Goes into every list, whatever fragments the player has.
constexpr uint16_t kAlwaysListedSkill = 221;

ZQCMD_CSC_FRAGMENT_LISTSC describeFragments(Player& player)
{
    auto& held = player.state<Fragments>();
    ZQCMD_CSC_FRAGMENT_LISTSC list;
    list.truceSeconds = held.truceLeft(player);
    // Counts can drop to 0 and stay in the map, so those are left out. The message has 8 bits for
    // a count, so 300 fragments are shown as 255.
    for (auto [id, count] : held.counts)
        if (count > 0)
            list.fragments.push_back({ uint16_t(id), uint8_t(std::min(count, 255)) });
    list.shownSkills.push_back(kAlwaysListedSkill);
    return list;
}

void listFragments(Client& client)
{
    auto list = describeFragments(client.player());
    client.reply(list);
}

// Lets a simulated player try to steal a fragment of the kind that the player has most of. The thief has about the same
// level as the player.
void beRobbed(World& world, const std::string&)
{
    constexpr int kThieves = 4;
    for (auto* client : world.playing()) {
        auto& player = client->player();
        auto& held = player.state<Fragments>();
        // If several kinds are equally frequent, this takes the first. Without entries it returns
        // end(), so the condition below must compare with end() before it looks at the count.
        auto piece = std::ranges::max_element(held.counts, {}, [](auto& one) { return one.second; });
        if (!player.mayUse(kRobberyFeature) || piece == held.counts.end() || piece->second <= 0
            || held.truceLeft(player) > 0)
            continue;
        // The counter moves on with each attempt, repelled or not, so the first four players of
        // the list take turns. A repelled attack costs nothing and sends no new list.
        if (repelsAttack(
                *client, simulatedPlayersNear(player.values.level)[size_t(held.thieves++ % kThieves)], Attack::Robbery))
            continue;
        --piece->second;
        auto list = describeFragments(player);
        client->push(list);
    }
}

void composeSkill(Client& client, const ZQCMD_CSC_FRAGMENT_COMPOSECS& request)
{
    auto& player = client.player();
    auto* skill =
        firstWith(player.world.table<skill::skilllist>().skillinfolist(), &skill::skillinfo::id, request.skillId);
    Goods pieces;
    // Fragment 3 of skill 212 has the id 212 * 8 + 3 = 1699. For an unknown skill the loop doesn't
    // run, and the empty list is refused below.
    for (int piece = 0; skill && piece < int(skill->fragment_num()); ++piece)
        pieces.push_back({ Kind::SkillFragment, 1, request.skillId * 8 + piece });
    // Comes before the payment, so that a full bag costs no fragments.
    if (player.state<Skills>().isFull())
        return client.refuse("Your bag holds no more skills. Sell or use up some first.");
    if (pieces.empty() || !player.pay(pieces))
        return client.refuse("A piece is missing.");
    player.give({ { Kind::Skill, 1, request.skillId } });
    ZQCMD_CSC_FRAGMENT_COMPOSESC reply;
    reply.skillId = request.skillId;
    // Tells what is left of each piece after the payment, in the order of the pieces and at most
    // 255.
    for (auto& piece : pieces)
        reply.pieceCounts.push_back(uint8_t(std::min<int64_t>(player.owned(piece.kind, piece.id), 255)));
    client.reply(reply);
}

void buyTruce(Client& client, const ZQCMD_CSC_FRAGMENT_ROBBERY_USE_PEACE_TOKENCS& request)
{
    constexpr int kToken = 4443002, kGold = 50, kSeconds = 4 * 3600;
    auto& player = client.player();
    // Any payment other than 0 means gold.
    const bool byToken = request.payment == 0;
    if (!player.pay({ byToken ? Amount { Kind::Item, 1, kToken } : Amount { Kind::Gold, kGold } }))
        return client.refuse(byToken ? "You have no white flag." : "You are short of gold.");
    auto& held = player.state<Fragments>();
    // Adds to a truce that is still running: with one hour left, the player then has five. After
    // its end, truceLeft() is 0 and the new truce starts now.
    held.truceEnd = player.world.now() + held.truceLeft(player) + kSeconds;
    ZQCMD_CSC_FRAGMENT_ROBBERY_USE_PEACE_TOKENSC reply;
    reply.truceSeconds = held.truceLeft(player);
    client.reply(reply);
}

}

Fragments::Fragments(Player& player)
{
    if (player.isAdvanced) // owns all but one fragment of a skill, all of another, and one of a third
        counts = { { 212 * 8, 2 }, { 212 * 8 + 1, 1 }, { 212 * 8 + 3, 1 }, { 212 * 8 + 4, 1 }, { 232 * 8, 1 },
            { 232 * 8 + 1, 1 }, { 232 * 8 + 2, 1 }, { 254 * 8 + 2, 1 } };
}

int Fragments::truceLeft(Player& player) const
{
    // Never negative, because buyTruce() would otherwise subtract the time since the last truce
    // ended.
    return int(std::max<int64_t>(truceEnd - player.world.now(), 0));
}

void standin::addFragments(Rules& rules)
{
    // Connects fragments to the general functions for goods, so composeSkill() can use pay() and
    // owned() for them. Asking for an id that the player never had creates an entry with 0,
    // another reason why the list skips zeros.
    rules.keep(
        Kind::SkillFragment, [](Player& player, int id) { return int64_t(player.state<Fragments>().counts[id]); },
        [](Player& player, int id, int by) { player.state<Fragments>().counts[id] += by; });
    rules.answer(ZQCMD_CSC_FRAGMENT_LIST, listFragments);
    rules.order("thief", beRobbed);
    rules.answer(composeSkill);
    rules.answer(buyTruce);
}

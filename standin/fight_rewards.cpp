/*
 * Reads what a won fight is worth from the stage table, then books it for the player and records
 * it in the result message. The steps share `kDropKinds`, which ties a reward's number in the
 * table to its number in the message and to the kind of goods the player keeps. Levels and
 * experience are measured before and after the booking, so the message can show how far each bar
 * moved.
 */
#include "standin/fight_rewards.h"

#include "Model/stage.pb.h"
#include "ModelManager/Lookup.h"
#include "standin/formation.h"
#include "standin/generals.h"
#include "standin/rewards.h"
#include "standin/world.h"

#include <algorithm>
#include <stdexcept>

using namespace CProto;
using namespace standin;

namespace {

// The stage table and the result of a fight have different numbers for the same kind of reward.
struct DropKind {
    uint32_t inTable;
    eRewardType inResult;
    Kind kept;
};
constexpr DropKind kDropKinds[] = {
    { 1, eRewardGeneral, Kind::General },
    { 2, eRewardGeneralSoul, Kind::Soul },
    { 3, eRewardItem, Kind::Item },
    { 4, eRewardEquipment, Kind::Equipment },
    { 5, eRewardSkill, Kind::Skill },
    { 7, eRewardGift, Kind::Present },
    { 8, eRewardSkillFragment, Kind::SkillFragment },
    { 17, eRewardPet, Kind::Pet },
    { 18, eRewardPetSoul, Kind::PetSoul },
};

struct Progress {
    int level;
    int64_t exp, needed;

    // Without a needed amount the bar is empty, which also avoids a division by zero. 150 of 600
    // gives 25, and more experience than needed stays at 100.
    uint8_t percent() const { return uint8_t(needed > 0 ? std::min<int64_t>(exp * 100 / needed, 100) : 0); }
    LevelUpRelated to(Progress after) const
    {
        // Going from level 12 at 80% to level 14 at 10% gives { 80, 10, 12, 2 }: both bars, the
        // old level and the levels gained.
        return { percent(), after.percent(), uint16_t(level), uint8_t(after.level - level) };
    }
};

Progress progressOf(Player& player)
{
    return { player.values.level, player.values.exp, player.values.resdata.expmax };
}

Progress progressOf(Player& player, int general)
{
    auto data = describeGeneral(player, general);
    return { data.level, data.exp, data.exp_max };
}

}

FightRewards& FightRewards::operator+=(const FightRewards& more)
{
    exp += more.exp;
    generalExp += more.generalExp;
    silver += more.silver;
    for (auto& drop : more.drops) {
        auto* same = firstWhere(drops, [&](auto& old) {
            // A sum that doesn't fit into the message's 8-bit count starts another entry: 200 and
            // 100 of the same item stay two drops.
            return old.kind == drop.kind && old.id == drop.id && old.count + drop.count <= UINT8_MAX;
        });
        if (same)
            same->count = uint8_t(same->count + drop.count);
        else
            drops.push_back(drop);
    }
    return *this;
}

FightRewards standin::fightRewardsOf(World& world, int id, bool firstTime)
{
    auto* award = firstWith(world.table<stage::stagelist>().awards(), &stage::awardinfo::id, id);
    if (!award)
        throw std::runtime_error("There is no award " + std::to_string(id));
    FightRewards rewards { int(award->user_exp()), int(award->general_exp()), int(award->silver()) };
    // Entries whose type isn't in `kDropKinds`, such as 6, are left out without an error.
    for (auto& entry : firstTime ? award->ex_first() : award->ex_repeat())
        if (auto* kind = firstWith(kDropKinds, &DropKind::inTable, entry.type()))
            rewards.drops.push_back({ kind->inResult, entry.id(), uint8_t(entry.num()) });
    return rewards;
}

void standin::payOut(Player& player, const FightRewards& rewards, BattleOutcome& result)
{
    // Must be read before give(), which changes the values that it copies.
    const auto before = progressOf(player);
    // The perk is a percentage, rounded down: 1000 silver with a perk of 15 gives 1150.
    const int silver = rewards.silver + rewards.silver * memberPerk(player, kSilverOfFights) / 100;
    player.give({ { Kind::Experience, rewards.exp }, { Kind::Silver, silver } });
    result.player_level = before.to(progressOf(player));
    result.reward_exp = uint32_t(rewards.exp);
    result.reward_money = uint32_t(silver);
    // The message has 16 bits for this, so 40000 becomes 32767. The generals below get the capped
    // number too, so what is shown matches what is given.
    result.general_exp_add = int16_t(std::min(rewards.generalExp, INT16_MAX));

    for (auto& column : player.state<Formation>().columns) {
        if (column.general < 0)
            continue;
        const auto was = progressOf(player, column.general);
        // Without experience nothing is edited, but the general still gets an entry, with the same
        // bar before and after.
        if (result.general_exp_add > 0)
            addExperience(
                player, column.general, player.edit<Generals>().own.at(column.general), result.general_exp_add);
        BattleReslutGeneral general;
        general.general_id = uint16_t(column.general);
        general.progress = was.to(progressOf(player, column.general));
        result.generals.push_back(general);
    }

    for (auto& drop : rewards.drops) {
        auto* kind = firstWith(kDropKinds, &DropKind::inResult, drop.kind);
        // A kind that no keeper handles isn't given to the player, but still appears in the
        // result.
        if (kind && player.world.rules.keepers.contains(kind->kept))
            player.give({ { kind->kept, drop.count, int(drop.id) } });
        result.drops.push_back(drop);
    }
}

// What the player can see of simulated players (commands 316 and 319). After the test command
// "every 10 live", one of them says or does something every 40 seconds.

#include "standin/player_profiles.h"

#include "Model/equip.pb.h"
#include "Model/pet.pb.h"
#include "ModelManager/Lookup.h"
#include "standin/client.h"
#include "standin/fighters.h"
#include "standin/simulated_players.h"

#include <stdexcept>

using namespace CProto;
using namespace standin;

namespace {

// Returns a simulated player's equipment. It's better at higher levels, and beginners have empty slots.
List<stBattleArrayEquipBasic> outfitOf(World& world, int level)
{
    // The result has exactly four pieces, one for each type in order, because the client needs the
    // empty slots too; an id of -1 marks those.
    List<stBattleArrayEquipBasic> outfit;
    for (uint32_t type = 1; type <= 4; ++type) {
        stBattleArrayEquipBasic piece { -1 };
        // The loop doesn't stop at the first match, so the last suitable row of the table wins. At
        // level 8, the limits are quality 1 and type 2, so two slots stay empty. At level 30, they
        // are quality 3 and type 4, which fills all slots if the table has such rows.
        for (auto& row : world.table<equip::equiplist>().equips())
            if (row.type() == type && int(row.quality()) <= 1 + level / 14 && int(type) <= 1 + level / 8)
                piece = { int32_t(row.id()), uint16_t(level - type), uint16_t(row.quality() >= 4 ? level / 20 : 0) };
        outfit.push_back(piece);
    }
    return outfit;
}

// Everything but the fighter's id, attributes and assistant is derived from the level. The caller
// adds the position and, for experienced players, the second skill.
stBattleArrayGeneralBasic describeSlot(World& world, const Fighter& fighter, int level)
{
    stBattleArrayGeneralBasic slot;
    slot.general_id = int16_t(fighter.id);
    slot.power = uint32_t(weightedPower(fighter.attributes));
    slot.level = uint16_t(level);
    slot.cultivation = uint16_t(level / 15);
    slot.skill_level = uint16_t(1 + level / 10);
    // -1 means that there is no second skill.
    slot.second_skill = -1;
    slot.equips = outfitOf(world, level);
    slot.assist_id = fighter.assist;
    slot.assist_level = uint16_t(level * 3 / 4);
    // The assistant's equipment follows the assistant's own lower level: at level 30 it is 22,
    // which allows quality 2 and three types.
    slot.assist_equips = outfitOf(world, slot.assist_level);
    // Both lists grow together, so that the bonus at an index belongs to the attribute at the same
    // index. The division drops fractions: an attribute of 100 gives a bonus of 8.
    for (int attribute : fighter.attributes) {
        slot.attributes.push_back(uint32_t(attribute));
        slot.assist_bonuses.push_back(uint32_t(attribute / 12));
    }
    return slot;
}

void showFormation(Client& client, const ZQCMD_CSC_BASICARRAY_INFOCS& request)
{
    auto* who = person(request.guid);
    if (!who)
        return client.refuse("This player can't be found.");
    // `side` must stay alive until the reply is complete, because `fighters` refers into it.
    const auto side = sideOf(client.world, *who);
    auto& fighters = side.waves[0].fighters;
    ZQCMD_CSC_BASICARRAY_INFOSC reply;
    reply.result = 1;
    auto& formation = reply.formation;
    // This is the person's listed power, the same as in describePerson, and not the sum of the
    // slots.
    formation.power = uint32_t(who->power);
    formation.map_id = uint16_t(side.waves[0].map);
    for (size_t column = 0; column < fighters.size(); ++column) {
        auto slot = describeSlot(client.world, fighters[column], who->level);
        // The comparison adds 1 if there are exactly three fighters, who then get the slots 1 to
        // 3. Otherwise, the slots start at 0.
        slot.slot = uint8_t(column + (fighters.size() == 3)); // three generals stand in the middle
        // The skill comes from the fighter one column before, so the first fighter never has a
        // second one. It starts at skill level 2, since 30 / 15 = 2.
        if (column > 0 && who->level >= 30) { // each general has learnt the skill of a neighbour
            slot.second_skill = fighters[column - 1].skills[0];
            slot.second_skill_level = uint16_t(who->level / 15);
        }
        formation.slots.push_back(slot);
    }
    // A side without a pet has the number 0, which the client is told as -1.
    formation.pet = { int16_t(side.pet ? side.pet : -1), uint16_t(who->level / 2), uint32_t(who->level / 25), 1000 };
    // The pet's attributes are a tenth of the first fighter's, so the wave must have at least one
    // fighter.
    for (int attribute : fighters[0].attributes)
        formation.pet.attributes.push_back(uint32_t(attribute / 10));
    // If no row has the pet's id, the skill keeps its default value.
    if (auto* row = firstWith(client.world.table<pet::petlist>().petbaseinfo(), &pet::petBase::id, side.pet))
        formation.pet.own_skill = { int16_t(row->defaultskill()), 1 };
    client.reply(reply);
}

void showPerson(Client& client, const ZQCMD_CSC_BASICUSER_INFOCS& request)
{
    auto& me = client.player().values;
    // This copy has to outlive `self`, which gets a pointer to its characters.
    const std::string name(me.name);
    // The player is put into the same form as a simulated person, so that one path below describes
    // both.
    const Person self { client.player().guid, name.c_str(), me.sex, me.level, me.viplevel, me.combat, false };
    // The player's own guid is checked first, and only other guids are looked up among the
    // simulated players.
    auto* who = request.guid == self.guid ? &self : person(request.guid);
    if (!who)
        return client.refuse();
    ZQCMD_CSC_BASICUSER_INFOSC reply;
    reply.result = 1;
    reply.player = describePerson(client.world, *who);
    reply.league = leagueOf(client.player(), who->guid);
    reply.membership = who->member;
    client.reply(reply);
}

// Chat messages that are sent one after the other. After about an hour, they repeat.
constexpr const char* kTalk[] = {
    "say Bramble world Has anybody seen a very small hat?",
    "say Minnow world The goose has it.",
    "say league The monkey took my sandwich.",
    "say Heron world Patience. Then more patience.",
    "say Finch world How do I get past the Fens?",
    "say Dove world Slowly, and in high boots.",
    "say Marlow world Thunder, and dry socks.",
    "say system The lamps along the river are lit.",
    "say league I've prayed. Somebody else water the tree.",
    "say Poppy world Drew a rare one! I may frame her.",
    "say Pip world Is it rude to duel a friend?",
    "say Oakley world Only if you win.",
    "say Corwin world Who put soup in the grindstone?",
    "say Linnet world Not me. I'd have salted it.",
    "say league Who's for the trial? I'll bring buns.",
    "say Marigold world The frogs are a bass short again.",
    "say Fennick world I can sing bass. Ask my neighbours.",
    "say Tamsin world His neighbours have moved.",
    "say Minnow world I won! I won! Against a turnip.",
    "say Saffron world Everybody's first was a turnip.",
    "say system Lost at the ferry: one oar, one left boot.",
    "say Rook world That's my boot. Keep the oar.",
    "say Hazel world My socks are dry! First time since spring.",
    "say league Somebody has tied a ribbon to the hare.",
    "say Wren world You can see every lamp from the hill tonight.",
    "say Finch world I'm waving! Can you see me?",
    "say Wren world Which one are you?",
    "say Finch world The one who's waving.",
    "say Tobias world Never race a sack.",
    "say Juniper world You lost to a sack?",
    "say Tobias world Two sacks.",
    "say league The tree looks thirsty. So do I.",
    "say Pepper world I baked for ten and nobody came.",
    "say Pip world I'm ten!",
    "say Pepper world Then come, all of you.",
    "say Ironwood world We nap at noon. Quietly, please.",
    "say system Found at the market: one clapper. Who misses it?",
    "say Alder world Does the scarecrow mind if I borrow a coat?",
    "say Thistle world Ask him. Then run.",
    "say league I counted us twice. We're still us.",
    "say Dove world A crow has bowed to me. What now?",
    "say Corwin world Bow back. They remember.",
    "say Poppy world Two candles left, and one rat too many.",
    "say Linnet world Give him one. He only wants to read.",
    "say Bramble world I've found the hat! There's somebody under it.",
    "say Minnow world Say hello from me.",
    "say league Whose turn is it to laugh at the monkey?",
    "say Fennick world Does anybody else hear no bell?",
    "say Heron world Listen less.",
    "say system Mist over Reedwater. Mind the stepping stones.",
    "say Rook world One of them stepped on me.",
    "say Marigold world Is there a prize for most times lost?",
    "say Marlow world Yes. You get very good.",
    "say league Good night, all. I'll leave a lamp on.",
    "say Oakley world One more fight, and then to bed.",
    "say Tamsin world You said that at supper.",
    "say Hazel world He said it yesterday, too.",
    "say Pip world My mum says one more minute.",
    "say Saffron world Listen to your mum.",
    "say system All quiet on Lamp Lane. Somebody is humming.",
};

// Each of these letters is sent only once.
constexpr const char* kLetters[] = {
    "mail Wren Saw your lamp from the hill. It looks well!",
    "mail Alder I told my sister that I know you. Is that all right?",
    "mail Pepper There's pie on my windowsill. It's meant for you, not for the crows.",
    "mail Heron You're getting better. Don't tell the others that I said so.",
    "mail Minnow The goose says hello. I think. It bit me.",
};

// The length of this list sets the rhythm in live(): after one pass through these six commands
// comes one letter, and then the pass starts again.
constexpr const char* kDoings[] = { "thief", "present Oakley", "challenger", "returns", "befriend Alder",
    "present Alder" };

// The test command "live" makes the server livelier for playing by hand. The simulated clock starts to run, and energy
// comes back within minutes instead of hours. Each fourth time that the order is given, a simulated player says or does
// something.
void live(World& world, const std::string&)
{
    world.run();
    // The remaining time of a player's current point may now exceed 10 seconds' worth of rest; the
    // next recovery turns it into points.
    world.secondsAPoint = 10;
    // The counter belongs to the world, so the sequence goes on from one order to the next. Beats
    // 3, 7, 11 and so on act; the others only keep the clock running.
    const auto beat = world.beats++;
    if (beat % 4 != 3)
        return;
    // `turn` numbers the acting beats from 0, and `third` tells how many complete groups of three
    // turns have passed.
    const auto turn = beat / 4, third = turn / 3;
    // Two turns of each group are for talk. Subtracting `third` leaves out the turns spent on
    // doings, so no message is skipped: turns 0, 1, 3, 4 and 6 send messages 0 to 4.
    if (turn % 3 < 2)
        return world.obey(kTalk[(turn - third) % std::size(kTalk)]);
    // `third` now counts the doings. With six commands, 0 to 5 run them and 6 sends the first
    // letter; 13 sends the second. Once all letters have been sent, their turn passes quietly.
    const auto round = third / (std::size(kDoings) + 1), action = third % (std::size(kDoings) + 1);
    if (action < std::size(kDoings))
        world.obey(kDoings[action]);
    else if (round < std::size(kLetters))
        world.obey(kLetters[round]);
}

}

// Only the first wave of the person's side is described. Its generals all get the person's own
// level.
stFriendDataProto standin::describePerson(World& world, const Person& who)
{
    // The wave is copied, so it remains valid however long the result of sideOf lives.
    const auto wave = sideOf(world, who).waves[0];
    stFriendDataProto record;
    record.guid = who.guid;
    record.openid = "open-" + std::to_string(who.guid);
    record.name = who.name;
    record.level = int16_t(who.level);
    record.viplevel = int16_t(who.vip);
    record.power = who.power;
    record.faceID = int16_t(who.avatar());
    // Titles start at level 20 with number 2, and -1 means none.
    record.title_id = int16_t(who.level < 20 ? -1 : who.level / 10);
    record.map_id = int16_t(wave.map);
    for (auto& fighter : wave.fighters)
        record.generals.push_back({ int16_t(fighter.id), record.level });
    return record;
}

// The word up to the first space must equal the whole name or the whole guid. If nobody matches,
// the exception leaves the order untouched.
const Person& standin::takePerson(std::string& order)
{
    const auto word = order.substr(0, order.find(' '));
    // The function returns a reference to one of these people, so this has to be a view of lasting
    // data and not a container of copies.
    const auto everybody = simulatedPlayers();
    auto* who = firstWhere(everybody, [&](auto& one) { return one.name == word || std::to_string(one.guid) == word; });
    if (!who)
        throw std::runtime_error("Unknown person: " + word);
    // The spaces after the word go too, so "Oakley  hello" becomes "hello". Without a space, both
    // searches end at npos and the order becomes empty.
    order.erase(0, order.find_first_not_of(' ', order.find(' ')));
    return *who;
}

std::string standin::spelledOut(std::string text)
{
    // The search starts with the last opening brace, which is always an innermost one. Nested
    // repeats therefore work from the inside out: "{2*a{3*b}}" becomes "{2*abbb}" and then
    // "abbbabbb".
    for (size_t at; (at = text.rfind('{')) != text.npos;) {
        const size_t star = text.find('*', at), end = text.find('}', star);
        // A missing star also leads here, because a search that starts at npos finds nothing. The
        // rest of the text then keeps its braces.
        if (end == text.npos)
            break;
        std::string repeated;
        // std::stoi stops at the star. A count of zero removes the braces and their content.
        for (int times = std::stoi(text.substr(at + 1)); times > 0; --times)
            repeated += text.substr(star + 1, end - star - 1);
        text.replace(at, end + 1 - at, repeated);
    }
    // Bytes come after the repeats, so a brace written as "\x7B" is kept as a character and an
    // escape inside braces is repeated with the rest. Moving on by one after each replacement
    // keeps a newly made backslash from starting another escape.
    for (size_t at = 0; (at = text.find("\\x", at)) != text.npos; ++at)
        text.replace(at, 4, 1, char(std::stoi(text.substr(at + 2, 2), nullptr, 16)));
    return text;
}

void standin::addPlayerProfiles(Rules& rules)
{
    rules.answer(showPerson);
    rules.answer(showFormation);
    rules.order("live", live);
}

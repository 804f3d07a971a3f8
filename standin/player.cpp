// The player's own values, such as level and gold, and paying and receiving goods. The test command "push player gold=5
// level=12" sets values.

#include "engine/base/log.h"
#include "Model/button.pb.h"
#include "Model/general.pb.h"
#include "Model/vip.pb.h"
#include "ModelManager/Lookup.h"
#include "standin/client.h"
#include "standin/fighters.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

using namespace CProto;
using namespace standin;

namespace {

using Info = ZQCMD_CSC_USERINFO_SYNSC;

// Bits 0 to 27 fit into the first four bytes of the message's bit array. A value beyond this range
// would never be compared or sent, so a new one needs a higher count here.
constexpr int kValueBits = 28;

// Ties a value's name in the test command to its bit in the message and to the function that
// parses its text.
struct Value {
    int bit; // number of the bit that tells whether a message contains the value
    void (*set)(Info&, const std::string&);
};

// The member pointer is a template argument, so each instance is a plain function that fits into
// Value::set. std::stoll throws if the text doesn't begin with a number.
template <auto field>
void setNumber(Info& info, const std::string& text)
{
    info.*field = std::remove_reference_t<decltype(info.*field)>(std::stoll(text));
}

// Each bit has to match the field that the message encodes for it, or the command would change one
// value and send another. The setters write the field and nothing else: setting "level" neither
// runs the level-up handlers nor adjusts the maximum of the experience bar.
const std::map<std::string, Value> kValues {
    { "name", { 0, [](Info& info, const std::string& text) { info.name = text; } } },
    { "avatarid", { 1, setNumber<&Info::avatarid> } },
    { "sex", { 2, setNumber<&Info::sex> } },
    { "level", { 3, setNumber<&Info::level> } },
    { "exp", { 4, setNumber<&Info::exp> } },
    { "viplevel", { 5, setNumber<&Info::viplevel> } },
    { "silver", { 6, setNumber<&Info::silver> } },
    { "gold", { 7, setNumber<&Info::gold> } },
    { "crystal", { 8, setNumber<&Info::crystal> } },
    { "energy", { 9, setNumber<&Info::energy> } },
    { "spirit", { 11, setNumber<&Info::spirit> } },
    { "yuanqi", { 14, setNumber<&Info::yuanqi> } },
    { "combat", { 17, setNumber<&Info::combat> } },
    { "prestige", { 21, setNumber<&Info::prestige> } },
    { "charge", { 23, setNumber<&Info::charge> } },
    { "member", { 24, setNumber<&Info::member> } },
    { "shared", { 25, setNumber<&Info::shared> } },
    { "supermember", { 26, setNumber<&Info::supermember> } },
};

// Returns the message with only those values whose bits `fits` accepts.
Info having(Info values, auto fits)
{
    // `values` is a copy, so the caller's message keeps its own bits. The array gets its full size
    // before bits are set in it. Bit 11, for example, is in byte 11 / 8 = 1 and has the value 1 <<
    // 3 = 8.
    values.present.setsize(values.present.capacity);
    std::ranges::fill(values.present, uint8_t(0));
    for (int bit = 0; bit < kValueBits; ++bit)
        if (fits(bit))
            values.present[bit / 8] |= uint8_t(1 << bit % 8);
    return values;
}

// Because every bit is set here, two results differ in their encoding only if the values
// themselves differ, whatever bits the originals had.
Info whole(const Info& values)
{
    return having(values, [](int) { return true; });
}

std::vector<unsigned char> bytesOf(Info message)
{
    // The vector starts with zeros and is returned at its full size, not cut to the encoded
    // length. Equal messages therefore give equal vectors, which is all that the comparisons need.
    std::vector<unsigned char> bytes(1024);
    auto length = unsigned(bytes.size());
    message.Encode(bytes.data(), length);
    return bytes;
}

// Energy and spirit recover together, one point at a time.
struct Recovery {
    explicit Recovery(Player&) { }
    int64_t rested = 0; // seconds since the last point was regained
};

// `since` is the time up to which recovery has already been counted. The remainder is kept, so
// that frequent short passes lose nothing: with 10 seconds a point, 7 rested seconds and 15 new
// ones make 22, which gives 2 points and leaves 2 seconds.
void recover(Client& client, int64_t since)
{
    auto& player = client.player();
    auto& rested = player.state<Recovery>().rested;
    rested += client.world.now() - since;
    const auto points = rested / client.world.secondsAPoint;
    rested %= client.world.secondsAPoint;
    // A value that is already at or above its maximum stays as it is, so a reward that lifts
    // energy above the maximum isn't cut back. Points that don't fit are lost.
    auto rise = [points](int16_t& value, int most) {
        if (value < most)
            value = int16_t(std::min<int64_t>(value + points, most));
    };
    rise(player.values.energy, player.values.resdata.energymax);
    rise(player.values.spirit, player.values.resdata.spiritmax);
}

// Fills in the countdowns that the client shows. With 10 seconds a point, 2 seconds rested and 3
// points missing, the next point comes in 8 seconds and the last in 8 + 2 * 10 = 28. The remainder
// is taken again because secondsAPoint may have been lowered since the last recovery.
void estimateRecovery(Player& player)
{
    const int wait = player.world.secondsAPoint, next = wait - int(player.state<Recovery>().rested % wait);
    auto estimate = [=](int missing, int16_t& untilNext, int32_t& untilFull) {
        untilNext = int16_t(missing > 0 ? next : 0);
        untilFull = missing > 0 ? next + (missing - 1) * wait : 0;
    };
    auto& values = player.values;
    estimate(values.resdata.energymax - values.energy, values.energynext, values.energyfull);
    estimate(values.resdata.spiritmax - values.spirit, values.spiritnext, values.spiritfull);
}

// Sets the given values, and sends them even if they haven't changed. If no values are given, sends all.
void pushValues(Client& client, const Rules::Values& changes)
{
    auto& player = client.player();
    std::vector<int> bits;
    for (auto& [name, text] : changes) {
        auto value = kValues.find(name);
        if (value == kValues.end())
            throw std::runtime_error("A player has no " + name);
        // The new value is stored before anything is sent, and its bit is remembered so that
        // tellValues includes it even if it is unchanged.
        value->second.set(player.values, text);
        bits.push_back(value->second.bit);
    }
    // The default of `anyway` accepts every bit, so this sends the complete set.
    if (bits.empty())
        return player.tellValues(client);
    player.tellValues(client, [&](int bit) { return std::ranges::count(bits, bit) > 0; });
}

void answerValues(Client& client, const ZQCMD_CSC_USERINFO_SYNCS&)
{
    // The reply doesn't touch m_told. A change that is still waiting to be pushed is therefore
    // pushed as usual afterwards.
    auto reply = whole(client.player().values);
    client.reply(reply);
}

// The rows have to be sorted by level, because the functions below take the last one as the
// highest level.
const auto& levelRows(World& world)
{
    return world.table<general::generallist>().generallevelarrays(0).levels();
}

// Returns the experience that the player needs to leave the level. The last level has the same value as the one before,
// so that the player's bar fills up there and stays full.
int expToLeave(World& world, int level)
{
    // A row holds the experience that leads to its level, so leaving level 12 is looked up in the
    // row of level 13.
    for (auto& row : levelRows(world))
        if (int(row.level()) == level + 1)
            return int(row.need_exp());
    return int(levelRows(world).rbegin()->need_exp());
}

// The sum is formed in 64 bits and then limited to what the field can hold, so nothing wraps
// round: an int16_t of 32,760 plus 100 becomes 32,767. Taking too much ends at 0; pay() checks
// beforehand that there is enough.
template <auto field>
void changeValue(Player& player, int, int by)
{
    auto& value = player.values.*field;
    using Number = std::remove_reference_t<decltype(value)>;
    value = Number(std::clamp<int64_t>(int64_t(value) + by, 0, std::numeric_limits<Number>::max()));
}

// Registers how a kind of goods is counted and changed, so that owned(), pay() and give() work for
// it. A kind whose change has consequences passes its own function instead of the default.
template <auto field>
void keepValue(Rules& rules, Kind kind, void (*change)(Player&, int, int) = changeValue<field>)
{
    rules.keep(
        kind, [](Player& player, int) { return player.values.*field; }, change);
}

// Experience counts from the start of the current level. If two levels need 100 and 150, a total
// of 260 passes both and leaves 10. Losing experience never lowers the level.
void gainExperience(Player& player, int, int by)
{
    changeValue<&Info::exp>(player, 0, by);
    auto& values = player.values;
    auto needed = [&] { return expToLeave(player.world, values.level); };
    const int last = int(levelRows(player.world).rbegin()->level());
    while (values.exp >= needed() && values.level < last) {
        // The subtraction must come before the level rises, because needed() looks up the current
        // level each time it is called.
        values.exp -= needed();
        ++values.level;
        ++values.resdata.energymax;
        ++values.resdata.spiritmax;
        // The handlers run once for each level gained, and already see the new level and maxima.
        for (auto& levelUp : player.world.rules.levelUps)
            levelUp(player);
    }
    // Below the last level, the loop has already brought the experience under the maximum. At the
    // last level the surplus is cut off, which leaves a full bar.
    values.resdata.expmax = needed();
    values.exp = std::min(values.exp, needed());
}

}

// Everybody first gets the values of a beginner; an advanced account then overwrites some of them.
// A new player's name stays empty here.
Player::Player(World& home, std::string name, uint64_t id, bool hasPlayed)
    : world(home)
    , account(std::move(name))
    , guid(id)
    , isAdvanced(hasPlayed)
    , hasCharacter(hasPlayed)
    , toldTime(home.now())
{
    values.level = 1;
    values.silver = 5'000;
    values.gold = 100;
    values.energy = values.resdata.energymax = 100;
    values.spirit = values.resdata.spiritmax = 30;
    values.rewardindexes.setsize(values.rewardindexes.capacity); // no award of the card album has been claimed
    values.enchantlevels = { 0, 0, 0, 0, 0 };
    values.memberflags = { 0xff, 0x01 }; // one bit for each place where the client can show or sell memberships
    if (isAdvanced) {
        values.enchantlevels = { 6, 4, 2, 0, 0 };
        values.name = account;
        values.avatarid = -1;
        values.level = 30;
        values.viplevel = 2;
        values.charge = 66;
        values.silver = 250'000;
        values.gold = 1'200;
        values.crystal = 300;
        values.energy = 80;
        values.spirit = 20;
        values.yuanqi = 5'000;
        values.rewardindexes[20] = values.rewardindexes[22] = 2; // two awards claimed in each of the series 100 and 102
        values.rewardindexes[21] = 1;
        values.epictime = 5 * 60 * 60; // the next free epic draw is in five hours; a rare draw is free now
        values.drawtimes = 3;
    }
    // This needs the final level, and the next line needs this maximum: an advanced player starts
    // with the bar two fifths full.
    values.resdata.expmax = expToLeave(world, values.level);
    values.exp = isAdvanced ? values.resdata.expmax * 2 / 5 : 0;
}

int64_t Player::owned(Kind kind, int id)
{
    return world.rules.keeper(kind).count(*this, id);
}

bool Player::pay(const Goods& cost)
{
    // Costs of the same kind and id are added up before they are compared. With 100 gold, two
    // parts of 60 are refused, although each alone could be paid. A negative count refuses the
    // whole payment.
    std::map<std::pair<Kind, int>, int64_t> sums;
    for (auto& [kind, count, id] : cost)
        if (count < 0 || (sums[{ kind, id }] += count) > owned(kind, id))
            return false;
    // Nothing is taken until every part has passed the check above, so a refused payment leaves
    // the player unchanged.
    for (auto& [kind, count, id] : cost)
        if (count > 0) {
            world.rules.keeper(kind).change(*this, id, -count);
            // Tests compare the log with the price that the game showed.
            engine::log(id ? "Taken: %d" : "Paid: %d", count);
        }
    return true;
}

// The table has a row for each player level and in it one entry for each feature. A missing row or
// entry counts as locked.
bool Player::mayUse(int feature) const
{
    auto& rows = world.table<button::buttonlist>().buttonarr();
    auto* row = firstWith(rows, &button::buttoninfo::level, unsigned(values.level));
    auto* state = row ? atIndex(row->buttons(), feature) : nullptr;
    return state && *state != 0;
}

int Player::privilege(int id, int higherVipLevel) const
{
    auto* row = firstWith(world.table<vip::vip_add_list>().vip_addition_list(), &vip::vip_add_info::vip_add_id, id);
    // The row begins with VIP level 1, so VIP level 2 is at index 1, and at index 2 if
    // `higherVipLevel` is 1.
    auto* granted = row ? atIndex(row->vip(), values.viplevel + higherVipLevel - 1) : nullptr;
    return granted ? granted->content() : 0;
}

// Parts with a count of zero or less are skipped, so giving can't take anything away. Experience
// goes through gainExperience and may raise the level.
void Player::give(const Goods& reward)
{
    for (auto& [kind, count, id] : reward)
        if (count > 0)
            world.rules.keeper(kind).change(*this, id, count);
}

Amount Player::giveOne(const Amount& promised)
{
    const auto souls = promised.kind == Kind::General ? Kind::Soul : Kind::PetSoul;
    // This must be found out before give() runs, since afterwards the player owns the general or
    // pet in any case.
    const bool becomesSouls =
        (promised.kind == Kind::General || promised.kind == Kind::Pet) && owned(promised.kind, promised.id);
    const auto before = becomesSouls ? owned(souls, promised.id) : 0;
    give({ promised });
    // The number of souls is measured, not calculated, because the keeper decides it: 5 before and
    // 15 after are reported as 10.
    return becomesSouls ? Amount { souls, int(owned(souls, promised.id) - before), promised.id } : promised;
}

// A state that is edited several times is queued once, at the place of its first change. Its
// `tell` runs later and so reports the final data.
void Player::tellLater(std::type_index state, std::function<void(Client&)> tell)
{
    if (std::ranges::none_of(m_untold, [state](auto& untold) { return untold.first == state; }))
        m_untold.emplace_back(state, std::move(tell));
}

void Player::tellValues(Client& client, const std::function<bool(int bit)>& anyway)
{
    // The countdowns are among the values compared below, so they must be up to date first.
    estimateRecovery(*this);
    auto message = having(values, [&](int bit) {
        auto alone = [bit](int other) { return other == bit; };
        // Encoding both messages with only this bit shows whether this one value has changed,
        // without a comparison for each field.
        return anyway(bit) || bytesOf(having(values, alone)) != bytesOf(having(m_told, alone));
    });
    // All differences are in the message now, so the whole set counts as told.
    m_told = values;
    client.push(message);
}

void Player::tellChanges(Client& client)
{
    // The list is emptied before the loop. If a `tell` queues something, it goes into the new list
    // and doesn't disturb this iteration.
    for (auto& [state, tell] : std::exchange(m_untold, {}))
        tell(client);
    // The countdowns are refreshed only in tellValues, so passing time alone causes no push until
    // a point has been regained.
    if (bytesOf(whole(values)) != bytesOf(whole(m_told)))
        tellValues(client, [](int) { return false; });
}

bool standin::requireFeature(Client& client, int feature)
{
    if (client.player().mayUse(feature))
        return true;
    auto& features = client.world.table<button::buttonlist>().buttonbasicinfoes();
    client.refuse(firstWith(features, &button::buttonBasicInfo::fun_type, feature)->tips());
    return false;
}

void standin::addPlayer(Rules& rules)
{
    keepValue<&Info::exp>(rules, Kind::Experience, gainExperience);
    keepValue<&Info::silver>(rules, Kind::Silver);
    keepValue<&Info::gold>(rules, Kind::Gold);
    keepValue<&Info::crystal>(rules, Kind::Crystal);
    keepValue<&Info::energy>(rules, Kind::Energy);
    keepValue<&Info::spirit>(rules, Kind::Spirit);
    keepValue<&Info::yuanqi>(rules, Kind::YuanQi);
    keepValue<&Info::prestige>(rules, Kind::Prestige);

    // Combat power is calculated before the first push, so that the client gets it along with all
    // the other values.
    rules.onEnter([](Client& client) {
        auto& player = client.player();
        player.values.combat = sideOf(player).power();
        player.tellValues(client);
    });
    rules.onPass(recover);
    rules.push<Info>("player", pushValues);
    rules.answer(answerValues);
}

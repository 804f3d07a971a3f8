// The player's own values, which command 201 tells: "push 201 gold=5 level=12".

#include "Model/general.pb.h"
#include "standin/client.h"

#include <stdexcept>

using namespace CProto;
using namespace standin;

namespace {

using Info = ZQCMD_CSC_USERINFO_SYNSC;

struct Value {
    int bit; // in the mask of what is sent
    void (*set)(Info&, const std::string&);
};

#define NUMBER(bit, name)                                                                                              \
    {                                                                                                                  \
#name,                                                                                                         \
        {                                                                                                              \
            bit, [](Info& info, const std::string& text) { info.name = decltype(info.name)(std::stoll(text)); }        \
        }                                                                                                              \
    }
const std::map<std::string, Value> kValues {
    { "name", { 0, [](Info& info, const std::string& text) { info.name = text; } } },
    NUMBER(1, avatarid),
    NUMBER(2, sex),
    NUMBER(3, level),
    NUMBER(4, exp),
    NUMBER(5, viplevel),
    NUMBER(6, silver),
    NUMBER(7, gold),
    NUMBER(8, crystal),
    NUMBER(9, energy),
    NUMBER(11, spirit),
    NUMBER(14, yuanqi),
    NUMBER(17, combat),
    NUMBER(21, prestige),
    NUMBER(23, charge),
};
#undef NUMBER

void setBit(Info& info, int bit)
{
    info.present.setsize(8);
    info.present[bit / 8] = uint8_t(info.present[bit / 8] | 1 << bit % 8);
}

// What goes to the client: these values, or all.
void pushValues(Client& client, const Rules::Values& changes)
{
    auto& player = client.player();
    auto message = player.values;
    std::fill_n(message.present.data(), 8, uint8_t(0));
    for (auto& [name, text] : changes) {
        auto value = kValues.find(name);
        if (value == kValues.end())
            throw std::runtime_error("A player has no " + name);
        value->second.set(player.values, text);
        value->second.set(message, text);
        setBit(message, value->second.bit);
    }
    if (changes.empty())
        for (int bit = 0; bit < 28; ++bit)
            setBit(message, bit);
    client.push(message);
}

// "recover": who is in the game gets a point of energy and of spirit back.
void recover(World& world, const std::string&)
{
    for (auto* client : world.clients) {
        if (!client->session || !client->session->entered)
            continue;
        auto& values = client->player().values;
        Rules::Values changes;
        if (values.energy < values.resdata.energymax)
            changes["energy"] = std::to_string(values.energy + 1);
        if (values.spirit < values.resdata.spiritmax)
            changes["spirit"] = std::to_string(values.spirit + 1);
        if (!changes.empty())
            pushValues(*client, changes);
    }
}

void request(Client& client, const ZQCMD_CSC_USERINFO_SYNCS&)
{
    auto reply = client.player().values;
    for (int bit = 0; bit < 28; ++bit)
        setBit(reply, bit);
    client.reply(reply);
}

}

void standin::addPlayer(Rules& rules)
{
    rules.push(201, pushValues);
    rules.answer(request);
    rules.order("recover", recover);
}

// On the first partition somebody who has played for a while, on the others somebody new.
Player& World::player(const std::string& account, int partition)
{
    auto [place, isNew] = m_players.try_emplace({ account, partition });
    auto& player = place->second;
    if (!isNew)
        return player;
    player.account = account;
    player.guid = 1000 + m_players.size();
    player.hasCharacter = partition == 1;
    auto& values = player.values;
    values.level = 1;
    values.silver = 5'000;
    values.gold = 100;
    values.energy = values.resdata.energymax = 100;
    values.spirit = values.resdata.spiritmax = 30;
    values.combat = 500;
    if (player.hasCharacter) {
        values.name = account;
        values.avatarid = -1;
        values.level = 30;
        values.viplevel = 2;
        values.silver = 250'000;
        values.gold = 1'200;
        values.crystal = 300;
        values.energy = 80;
        values.spirit = 20;
        values.yuanqi = 5'000;
        values.combat = 12'345;
    }
    general::generallist generals;
    table("general", generals);
    for (auto& level : generals.generallevelarrays(0).levels())
        if (int(level.level()) == values.level + 1)
            values.resdata.expmax = int(level.need_exp());
    values.exp = player.hasCharacter ? values.resdata.expmax * 2 / 5 : 0;
    return player;
}

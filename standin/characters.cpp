// New characters: their names (103, 109, 114), and how far they've been guided ("push 151 progress=3").

#include "Model/general.pb.h"
#include "network/protocol/CharacterMessages.h"
#include "network/protocol/GuideMessages.h"
#include "network/protocol/TipMessages.h"
#include "standin/client.h"

#include <algorithm>

using namespace CProto;
using namespace standin;

namespace {

constexpr std::string_view kWomen[] = { "Ada", "Briar", "Clover", "Dot", "Elsie", "Fern", "Greta", "Holly", "Ivy",
    "Juni", "Kit", "Lark", "Maple", "Nell", "Opal", "Posy", "Robin", "Sage", "Tilly", "Willow" };
constexpr std::string_view kMen[] = { "Arlo", "Basil", "Cedar", "Dune", "Ezra", "Flint", "Gil", "Hugo", "Ivo", "Jasper",
    "Kip", "Leif", "Milo", "Ned", "Otis", "Perry", "Quill", "Reed", "Sorrel", "Thorn" };

// The game's generals have theirs, and so have other players.
bool isTaken(const Client& client, std::string_view name)
{
    static const auto generals = [&] {
        general::generallist list;
        client.world.table("general", list);
        return list;
    }();
    return std::ranges::any_of(generals.generals(), [=](auto& general) { return general.name() == name; })
        || std::ranges::any_of(client.world.sessions, [&](auto& session) {
               return session.player != &client.player() && std::string_view(session.player->values.name) == name;
           });
}

void proposeNames(Client& client, const ZQCMD_RANDNAMECS&)
{
    ZQCMD_RANDNAMESC reply;
    reply.seed = 1;
    for (uint8_t sex : { 0, 1 })
        for (auto name : sex ? kMen : kWomen) {
            if (isTaken(client, name))
                continue;
            stRandName proposed { .sex = sex };
            for (char letter : name)
                proposed.name.push_back(letter);
            reply.names.push_back(proposed);
        }
    client.reply(reply);
}

void explain(Client& client, const std::string& text)
{
    ZQCMD_SC_SYSTEM_TIPSC tip;
    tip.text = text;
    client.push(tip);
}

void createCharacter(Client& client, const ZQCMD_CREATECHARCS& request)
{
    if (client.refuse<ZQCMD_CREATECHARSC>())
        return;
    auto& player = client.player();
    ZQCMD_CREATECHARSC reply;
    if (isTaken(client, request.name)) {
        reply.result = 1;
        client.reply(reply);
        return explain(client, "Somebody has this name already.");
    }
    player.hasCharacter = true;
    player.values.name = request.name;
    player.values.sex = int8_t(request.sex);
    player.values.avatarid = request.sex == 1 ? -2 : -1;
    player.values.level = 1;
    reply.charguid = player.guid;
    client.reply(reply);
    enterGame(client);
}

void rename(Client& client, const ZQCMD_RENAMECS& request)
{
    if (client.refuse<ZQCMD_RENAMESC>())
        return;
    ZQCMD_RENAMESC reply;
    reply.result = isTaken(client, request.name);
    client.reply(reply);
    if (reply.result)
        return explain(client, "Somebody has this name already.");
    client.world.rules.pushes.at(201)(client, { { "name", std::string(std::string_view(request.name)) } });
}

void tellGuide(Client& client, const Rules::Values& values)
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

void standin::addCharacters(Rules& rules)
{
    rules.push(ZQCMD_NEWBIE_GUIDE_SYNSC::GetCommandID(), tellGuide);
    rules.answer(proposeNames);
    rules.answer(createCharacter);
    rules.answer(rename);
}

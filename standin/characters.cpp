// Creating a character: name (commands 103, 109, 114) and face (202).

#include "Model/general.pb.h"
#include "network/protocol/CharacterMessages.h"
#include "standin/client.h"
#include "standin/simulated_players.h"

#include <algorithm>

using namespace CProto;
using namespace standin;

namespace {

// Lets a player pick a name and a face. proposeNames offers the names below that are still free,
// and createCharacter and rename check the wanted name again with isTaken, since it may have been
// typed in or taken meanwhile. The results go straight into the player's values; no other state is
// kept here.
constexpr std::string_view kWomen[] = { "Ada", "Briar", "Clover", "Dot", "Elsie", "Fern", "Greta", "Holly", "Ivy",
    "Juni", "Kit", "Lark", "Maple", "Nell", "Opal", "Posy", "Robin", "Sage", "Tilly", "Willow" };
// Must have as many names as kWomen: proposeNames chooses between the two arrays with ?:, which
// yields an array to loop over only if both have the same type, including the length.
constexpr std::string_view kMen[] = { "Arlo", "Basil", "Cedar", "Dune", "Ezra", "Flint", "Gil", "Hugo", "Ivo", "Jasper",
    "Kip", "Leif", "Milo", "Ned", "Otis", "Perry", "Quill", "Reed", "Sorrel", "Thorn" };

const std::string kNameTaken = "Somebody has this name already.";

// Whether a general of the game or another player has the name.
bool isTaken(const Client& client, std::string_view name)
{
    auto& generals = client.world.table<general::generallist>();
    // The comparison is exact, so "ada" is free even though "Ada" is taken. The player's own
    // session is skipped, so keeping one's present name isn't refused.
    return std::ranges::any_of(generals.generals(), [=](auto& general) { return general.name() == name; })
        || std::ranges::any_of(simulatedPlayers(), [=](auto& other) { return other.name == name; })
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

void createCharacter(Client& client, const ZQCMD_CREATECHARCS& request)
{
    auto& player = client.player();
    if (isTaken(client, request.name))
        return client.refuse(kNameTaken);
    player.hasCharacter = true;
    player.toldTime = client.world.now(); // the player doesn't regain energy for the time without a character
    player.guideProgress = 1;
    player.values.name = request.name;
    player.values.sex = int8_t(request.sex);
    // The same numbers as in Person::avatar(): -2 for a man, -1 otherwise.
    player.values.avatarid = request.sex == 1 ? -2 : -1;
    ZQCMD_CREATECHARSC reply;
    reply.charguid = player.guid;
    // The reply goes out before enterGame(), so the client knows its guid before anything that
    // entering the game sends. The values above must be set by then, too.
    client.reply(reply);
    client.enterGame();
}

void rename(Client& client, const ZQCMD_RENAMECS& request)
{
    if (isTaken(client, request.name))
        return client.refuse(kNameTaken);
    client.player().values.name = request.name;
    ZQCMD_RENAMESC reply;
    client.reply(reply);
}

// Unlike the other requests here, this one gets no reply.
void changeFace(Client& client, const ZQCMD_CSC_CHANGEFACECS& request)
{
    client.player().values.avatarid = int16_t(request.avatarid);
}

}

void standin::addCharacters(Rules& rules)
{
    rules.answer(proposeNames);
    rules.answer(createCharacter);
    rules.answer(rename);
    rules.answer(changeFace);
}

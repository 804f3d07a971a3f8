// Logging in: first at the login server (commands 110, 113, 112), then at the game server (111, 106).

#include "network/protocol/LoginMessages.h"
#include "network/protocol/SessionMessages.h"
#include "network/protocol/TipMessages.h"
#include "standin/client.h"
#include "standin/player_profiles.h"

#include <algorithm>

using namespace CProto;
using namespace standin;

namespace {

// A standard 1024-bit prime for the key exchange.
const std::string_view kPrime =
    "FFFFFFFFFFFFFFFFC90FDAA22168C234C4C6628B80DC1CD129024E088A67CC74020BBEA63B139B22514A08798E34"
    "04DDEF9519B3CD3A431B302B0A6DF25F14374FE1356D6D51C245E485B576625E7EC6F44C42E9A637ED6B0BFF5CB6"
    "F406B7EDEE386BFB5A899FA5AE9F24117C4B1FE649286651ECE65381FFFFFFFFFFFFFFFF";
const std::string_view kGenerator = "\2";

std::string fromHex(std::string_view hex)
{
    std::string bytes;
    for (size_t i = 0; i < hex.size(); i += 2)
        bytes += char(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
    return bytes;
}

// The partitions are separate copies of the game world, so an account can have a character on each. New accounts have a
// character only on the first partition. The last partition accepts no more players.
struct {
    uint16_t id;
    const char* name;
    uint8_t stPartInfo::*mark;
    uint8_t value;
} const kPartitions[] = {
    { 1, "Lamp Lane", &stPartInfo::state, 0 },
    { 2, "Reedwater", &stPartInfo::pick_flag, 1 },
    { 3, "Kettle Hill", &stPartInfo::new_flag, 1 },
    { 4, "Old Orchard", &stPartInfo::state, 2 },
};
constexpr uint16_t kFirst = 1, kFull = 4;
const std::string kFullText = "This server is full. Please choose another.";

void logIn(Client& client, const ZQCMD_CSC_LOGINCS& request)
{
    ZQCMD_CSC_LOGINSC reply;
    if (client.world.due("redirect", "")) {
        reply.result = 4;
        client.reply(reply);
        return;
    }
    if (client.world.due("outdated", ""))
        reply.min_res_version = 9999;
    std::string account(request.login_info.account);
    auto& player = client.world.due("newcomer", "") ? client.world.newcomer(account) : client.world.player(account);
    auto& session = client.world.newSession(player);
    client.session = &session;
    auto prime = fromHex(kPrime);
    session.agreement = std::make_unique<Qfdh>(prime, kGenerator);
    reply.session_id = session.id;
    reply.encrypt_info.prime = prime;
    reply.encrypt_info.generator = kGenerator;
    reply.encrypt_info.server_public = session.agreement->publicValue();
    // The client always encrypts these requests with the fixed key, because it sends them before it has agreed on
    // another key with the server.
    reply.encrypt_info.fixed_key_cmds = { ZQCMD_CSC_LOGINCS::GetCommandID(), ZQCMD_CSC_PUBLICYCS::GetCommandID() };
    client.reply(reply);
}

void agreeOnKey(Client& client, const ZQCMD_CSC_PUBLICYCS& request)
{
    auto* session = client.session;
    if (!session || !session->agreement)
        return client.cut();
    session->key = session->agreement->shareKey(request.client_public);
    session->agreement.reset();

    ZQCMD_CSC_PUBLICYSC reply;
    reply.login_ret.sid = "sid-" + std::to_string(session->id);
    auto& account = session->player->account;
    const bool isStranger = client.world.due("stranger", "").has_value();
    if (isStranger)
        client.world.obey("stranger"); // due() removes orders, but this one must hold until a partition is entered
    auto& played = reply.login_ret.last_part_ids;
    // The partition that the player has chosen last, perhaps without creating a character there.
    const int lastChosen = client.world.lastPartitions[account];
    for (auto& [id, name, mark, value] : kPartitions) {
        stPartInfo partition;
        partition.part_id = id;
        partition.name = name;
        partition.*mark = value;
        reply.login_ret.parts.push_back(partition);
        if (!isStranger && (id == lastChosen || client.world.player(account, id).hasCharacter))
            played.push_back(id);
    }
    if (auto last = std::ranges::find(played, lastChosen); last != played.end())
        std::rotate(played.begin(), last, last + 1); // the title screen suggests the first partition in the list
    client.reply(reply);
}

void dispatch(Client& client, const ZQCMD_CSC_GSDISPATCHCS& request)
{
    if (request.part_id == kFull)
        return client.refuse(kFullText);
    if (request.part_id > kFirst)
        client.session->player = &client.world.player(client.player().account, request.part_id);
    client.world.lastPartitions[client.player().account] = request.part_id;
    client.world.due("stranger", "");
    ZQCMD_CSC_GSDISPATCHSC reply;
    stConnectInfo server;
    server.host = "127.0.0.1";
    server.port = client.world.port;
    reply.dispatch_info.servers.push_back(server);
    reply.dispatch_info.guid = client.player().guid;
    client.reply(reply);
}

void queueUp(Client& client)
{
    client.queued = true;
    ZQCMD_SC_ENTER_WAITINGSC place;
    place.waiting_count = uint32_t(client.world.queue);
    client.push(place);
}

void logInToGame(Client& client, const ZQCMD_CSC_GSLOGINCS&)
{
    ZQCMD_CSC_GSLOGINSC reply;
    reply.session_id = client.session->id;
    reply.gs_login_ret.account_state = client.player().hasCharacter;
    client.reply(reply);
    if (client.world.queue > 0)
        queueUp(client);
    else if (client.player().hasCharacter)
        client.enterGame();
}

// The test command "queue 5" gives the fifth position in a queue to players who log in, and to those who already wait.
// "queue 0" lets them in.
void setQueue(World& world, const std::string& length)
{
    world.queue = std::stoi(length);
    for (auto* client : world.clients)
        if (client->queued)
            world.queue > 0 ? queueUp(*client) : client->enterGame();
}

void tellAll(World& world, PackBody& message)
{
    for (auto* client : world.clients)
        if (client->session)
            client->push(message);
}

void kick(World& world, const std::string& text)
{
    ZQCMD_SC_KICKSC message;
    message.kick_text = text;
    tellAll(world, message);
}

// The test command "ticker TEXT" lets a text run along the top of all players' screens.
void runTicker(World& world, const std::string& text)
{
    ZQCMD_SC_SYSTEM_TIPSC news;
    news.kind = 1;
    news.text = spelledOut(text);
    tellAll(world, news);
}

}

void standin::addLogin(Rules& rules)
{
    rules.answer(logIn);
    rules.answer(agreeOnKey);
    rules.answer(dispatch);
    rules.answer(logInToGame);
    rules.order("queue", setQueue);
    rules.order("kick", kick);
    rules.order("ticker", runTicker);
    rules.order("full", [](World& world, auto&) { world.obey("refuse GSDISPATCH " + kFullText); });
}

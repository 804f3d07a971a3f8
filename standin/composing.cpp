// Making equipment from any five fragments of the same quality.

#include "Model/global.pb.h"
#include "Model/item.pb.h"
#include "network/protocol/ItemMessages.h"
#include "standin/client.h"

#include <random>

using namespace CProto;
using namespace standin;

namespace {

// The fixed seed makes the draws repeatable: each new ComposingLuck yields the same sequence.
struct ComposingLuck {
    explicit ComposingLuck(Player&) { }
    std::minstd_rand dice { 320 };
};

// Quality 4 has its own price; every other quality takes the second one.
int priceOfComposing(World& world, int quality)
{
    return world.table<global::globallist>().globals(19).intvalue(quality == 4 ? 2 : 3);
}

void composeAnyFive(Client& client, const ZQCMD_CSC_EQUIP_PIECE_COMPOSECS& request)
{
    constexpr int kFragmentList = 1, kPieces = 5;
    std::map<uint32_t, uint32_t> wholes; // from each fragment's id to the id of the complete piece of equipment
    for (auto& item : client.world.table<item::itemlist>().items())
        if (item.listtype() == kFragmentList && item.quality() == request.quality)
            wholes[item.id()] = item.usescriptparam2();

    Goods cost;
    // Entries that don't fit are left out, so the count below exposes them: four good fragments
    // and one of another quality make a cost of 4, which is refused. Silver is added only after
    // that check.
    for (auto [id, count] : request.pieces)
        if (count == 1 && wholes.contains(id))
            cost.push_back({ Kind::Item, 1, int(id) });
    if (cost.size() != kPieces)
        return client.refuse("It takes five fragments of one quality.");
    auto& player = client.player();
    cost.push_back({ Kind::Silver, priceOfComposing(client.world, request.quality) });
    if (!player.pay(cost))
        return client.refuse("You are short of silver or of fragments.");

    ZQCMD_CSC_EQUIP_PIECE_COMPOSESC reply;
    // Draws from all fragments of this quality, not just the five handed in. The map can't be
    // empty here, because five entries were found in it. Its order by id keeps a draw independent
    // of the table's order.
    reply.equip_id = std::next(wholes.begin(), long(player.state<ComposingLuck>().dice() % wholes.size()))->second;
    player.give({ { Kind::Equipment, 1, int(reply.equip_id) } });
    client.reply(reply);
}

}

void standin::addComposing(Rules& rules)
{
    rules.answer(composeAnyFive);
}

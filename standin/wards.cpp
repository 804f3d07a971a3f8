// Wards, which strengthen all fighting generals. To pay for wards, players melt generals and souls.

#include "Model/general.pb.h"
#include "Model/user.pb.h"
#include "ModelManager/Lookup.h"
#include "standin/client.h"
#include "standin/formation.h"
#include "standin/generals.h"

#include <algorithm>

using namespace CProto;
using namespace standin;

namespace {

void raiseWard(Client& client, const ZQCMD_CSC_ENCHANTMENT_LEVELUPCS& request)
{
    auto& player = client.player();
    // A null level, for an unknown ward, matches no step, so the single test of `next` below
    // covers both that case and a ward at its highest level. A ward at level 3 looks for the step
    // with level 4.
    auto* level = atIndex(player.values.enchantlevels, request.enchantid);
    auto* next = firstWhere(client.world.table<user_zqcard::userinfo>().enchantmentlevels(),
        [&](auto& step) { return level && step.id() == request.enchantid && step.level() == *level + 1; });
    if (!next)
        return client.refuse("This ward is as strong as wards can be.");
    if (player.values.level < next->required_level())
        return client.refuse("Its next level opens at level " + std::to_string(next->required_level()) + ".");
    if (!player.pay({ { Kind::YuanQi, next->yuanqi() }, { Kind::Silver, next->silver() } }))
        return client.refuse("You can't afford that yet.");
    ++*level;
    // The result is unused: the call is made only for its effect on the generals' state, which
    // wards strengthen.
    player.edit<Generals>();
    ZQCMD_CSC_ENCHANTMENT_LEVELUPSC reply;
    client.reply(reply);
}

void meltGenerals(Client& client, const ZQCMD_CSC_ENCHANTMENT_ARTIFICECS& request)
{
    auto& player = client.player();
    auto& generals = client.world.table<general::generallist>().generals();
    auto& rates = client.world.table<user_zqcard::userinfo>().artifice();
    Goods melted, yield;
    // This loop only checks and adds up. One bad entry refuses the whole request before anything
    // is taken or given.
    for (auto [id, isSoul, souls] : request.artifices) {
        auto standsThere = [id = id](auto& column) { return column.general == id || column.assist == id; };
        auto* info = firstWith(generals, &general::generalinfo::id, id);
        auto* rate = info ? firstWith(rates, &user_zqcard::artificeinfo::gclass, info->classlevel()) : nullptr;
        // A general in a column, as its main general or as assist, can't be melted, but souls with
        // the same id can. An id without a general or a rate is refused too.
        if (!rate || (!isSoul && std::ranges::any_of(player.state<Formation>().columns, standsThere)))
            return client.refuse("That can't be melted.");
        melted.push_back({ isSoul ? Kind::Soul : Kind::General, isSoul ? souls : 1, id });
        // Souls yield by number, a general once: 10 souls at a rate of 3 give 30.
        yield.push_back({ Kind::YuanQi, isSoul ? rate->soul2yuanqi() * souls : rate->general2yuanqi() });
        yield.push_back({ Kind::Crystal, isSoul ? rate->soul2crystal() * souls : rate->general2crystal() });
    }
    if (!player.pay(melted))
        return client.refuse("You no longer have all of that.");
    player.give(yield);
    ZQCMD_CSC_ENCHANTMENT_ARTIFICESC reply;
    client.reply(reply);
}

}

void standin::addWards(Rules& rules)
{
    // No command number is given, so the request type in each handler's signature is what tells
    // the two apart.
    rules.answer(raiseWard);
    rules.answer(meltGenerals);
}

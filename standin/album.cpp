// The card album's awards (command 905).

#include "Model/card_gallery.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/CardGalleryMessages.h"
#include "standin/client.h"
#include "standin/generals.h"

#include <algorithm>

using namespace CProto;
using namespace standin;

namespace {

// Also counts generals whom the player no longer has.
int64_t cardsCollected(Player& player, uint32_t series)
{
    auto& generals = player.state<Generals>();
    // Counts rows of the table and not the player's cards, so a general who is in both sets still
    // adds just 1.
    return std::ranges::count_if(player.world.table<general::generallist>().generals(), [&](auto& row) {
        const int id = int(row.id());
        return uint32_t(row.card_series_id()) == series && (generals.own.contains(id) || generals.lost.contains(id));
    });
}

// Returns the series' next award for a player who has already claimed `claims` of its awards. Null: none is left.
const card_gallery::collectawardinfo* awardAfter(World& world, int seriesId, int claims)
{
    auto& album = world.table<card_gallery::cardgallerylist>();
    auto find = [&](int id) { return firstWith(album.collectawards(), &card_gallery::collectawardinfo::id, id); };
    auto* series = firstWith(album.series(), &card_gallery::seriesinfo::series_id, seriesId);
    auto* award = series ? find(series->first_collect_target()) : nullptr;
    // The awards of a series form a chain, and each claim moves one link along it. With 2 claims,
    // the result is the third award; past the last link, the search finds nothing and the loop
    // stops at null.
    for (; award && claims > 0; --claims)
        award = find(award->next_collect_target());
    return award;
}

void claimAlbumAward(Client& client, const ZQCMD_CSC_CARDGALLERY_AWARDCS& request)
{
    constexpr Kind kKinds[] = { Kind::Soul, Kind::Item, Kind::Experience, Kind::Gold };
    auto& player = client.player();
    // Each hundred of series numbers gets 20 places: series 203 uses index 2 * 20 + 3 = 43. The
    // indexes stay distinct as long as the last two digits are below 20.
    auto* claims = atIndex(player.values.rewardindexes, request.series_id / 100 * 20 + request.series_id % 100);
    auto* award = claims ? awardAfter(client.world, request.series_id, *claims) : nullptr;
    if (!award || cardsCollected(player, request.series_id) < award->num_cards_required())
        return client.refuse("More cards are needed.");
    ++*claims;
    // The award's type is an index into kKinds, so the order there must match the table: 0 is
    // Soul, 3 is Gold.
    client.award({ { kKinds[award->award_type()], award->award_num(), award->award_id() } });
    ZQCMD_CSC_CARDGALLERY_AWARDSC reply;
    client.reply(reply);
}

}

void standin::addAlbum(Rules& rules)
{
    rules.answer(claimAlbumAward);
}

// Checks that players can't get rich by buying, exchanging and selling in a circle.
#include "standin/odds.h"
#include "standin/trade.h"
#include "tests/gamedata/tables.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <map>
#include <set>

using namespace gamedata;

namespace {

using Heap = std::map<std::string, double>; // things, with the count of each

// One kind of trade, as counts for doing it once. Counts may be fractions: a random reward counts
// by its chance, so a heap can hold 0.05 of a piece.
struct Deal {
    std::string name; // describes the deal in messages, usually with the line of the table that allows it
    Heap takes, gives;
};

const std::string silver = "silver", gold = "gold", crystals = "crystals", embers = "embers";

// Reads another column of the row that a value came from. Text that isn't a number makes std::stod
// throw, which fails the test instead of counting as 0.
double number(const Value& row, const std::string& name)
{
    return std::stod(field(*row.record, name));
}

// Returns a name for a thing, made from its id and its kind. Reward lists and exchanges have the same numbers for
// kinds. For items and equipment, the name is only the id.
std::string thing(int kind, const std::string& id)
{
    // The gaps matter, because unnamed members count on from the last number: Soul is 2, Silver 8,
    // Gold 9 and PetSoul 18.
    enum { General = 1, Soul, Skill = 5, Gift = 7, Silver, Gold, Pet = 17, PetSoul };
    static const std::map<int, std::string> owned { { General, "general " }, { Soul, "soul " }, { Skill, "skill " },
        { Gift, "gift " }, { Pet, "pet " }, { PetSoul, "pet soul " } };
    auto word = owned.find(kind);
    // The prefix keeps apart things of different kinds that share an id: thing(5, "16") is "skill
    // 16", while kind 3 gives just "16". Money ignores the id, so all silver lands under one name.
    return kind == Silver ? silver : kind == Gold ? gold : word == owned.end() ? id : word->second + id;
}

std::string thing(const standin::Amount& amount)
{
    using enum standin::Kind;
    static const std::map<standin::Kind, std::string> owned { { Silver, silver }, { Gold, gold },
        { Crystal, crystals } };
    // A kind that is in neither map falls back to 3 below, which has no prefix, so its name is the
    // id alone.
    static const std::map<standin::Kind, int> kinds { { General, 1 }, { Soul, 2 }, { Skill, 5 } };
    auto money = owned.find(amount.kind);
    auto kind = kinds.find(amount.kind);
    return money != owned.end() ? money->second
                                : thing(kind == kinds.end() ? 3 : kind->second, std::to_string(amount.id));
}

// Only for messages. Names such as "silver" or "soul 10" match no row in either table and come
// back unchanged.
std::string nameOf(const std::string& thing)
{
    auto names = values("item_new.items[id=" + thing + "].name|equip_new.equips[id=" + thing + "].name");
    return names.empty() ? thing : names[0].text + " (" + thing + ")";
}

// Keeps the part of the place before the first ": " and puts the deal's own word after it. Without
// a ": ", the whole place stays.
std::string by(const Value& row, const std::string& deal)
{
    return row.place.substr(0, row.place.find(": ")) + ": " + deal;
}

void sellAndJoin(std::vector<Deal>& deals)
{
    for (auto& item : values("item_new.items.id")) {
        deals.push_back({ by(item, "sell"), { { item.text, 1 } }, { { silver, number(item, "saleprice") } } });
        deals.push_back({ by(item, "use"), { { item.text, 1 } }, { { silver, number(item, "getprice1") } } });
        // The joined thing's id stands in usescriptparam2, and usescriptparam4 says how many
        // pieces it takes. "0" means that the item can't be joined.
        if (auto whole = field(*item.record, "usescriptparam2"); whole != "0")
            deals.push_back({ by(item, "join"), { { item.text, number(item, "usescriptparam4") } }, { { whole, 1 } } });
    }
    for (auto& piece : values("equip_new.equips.id"))
        deals.push_back({ by(piece, "sell"), { { piece.text, 1 } },
            { { silver, number(piece, "saleprice") },
                { field(*piece.record, "returnfragid"), number(piece, "returnfragcnt") } } });
    // Takes and gives the same material, so this deal is a circle by itself. With a returnrate of
    // 80, 100 pieces become 80 and no price has to rise. With 120, the price would grow by a fifth
    // in each round and never settle.
    for (auto& material : values("equip_new.equipreturnmaterial.materialid"))
        deals.push_back({ by(material, "refine, and sell"), { { material.text, 100 } },
            { { material.text, number(material, "returnrate") } } });
    for (auto& skill : values("Skill_General.skillinfolist.id"))
        deals.push_back(
            { by(skill, "sell"), { { thing(5, skill.text), 1 } }, { { silver, number(skill, "sold_price") } } });

    // Players can exchange five fragments of the same quality for a random piece of equipment of that quality.
    const auto prices = values("global.globals[id=19].intvalue");
    // The second number is a position in the prices, not a price.
    for (auto [quality, price] : { std::pair { "4", 2 }, { "5", 3 } }) {
        Heap anyPiece;
        const auto pieces = values("equip_new.equips[quality=" + std::string(quality) + "].id");
        // Each piece is equally likely, so with 50 pieces of a quality the heap holds 0.02 of
        // each.
        for (auto& piece : pieces)
            anyPiece[piece.text] = 1.0 / double(pieces.size());
        // One deal for each kind of fragment is enough. A mixed set of five costs at least as much
        // as five of its cheapest kind, and the result is the same.
        for (auto& piece : pieces)
            deals.push_back({ "compose any five",
                { { field(*piece.record, "returnfragid"), 5 }, { silver, prices.at(size_t(price)).number() } },
                anyPiece });
    }
}

void buyAndSwap(std::vector<Deal>& deals)
{
    for (auto& box : values("box.box_reviews.id")) {
        Deal open { by(box, "open"), { { box.text, 1 } },
            { { silver, number(box, "silver") }, { gold, number(box, "gold") } } };
        // Adds instead of assigning, because the contents can name a thing twice, or name silver
        // or gold, which the heap already has from the box's own columns.
        for (auto& part : values("box.box_reviews[id=" + box.text + "].content.id"))
            open.gives[thing(int(number(part, "type")), part.text)] += number(part, "num");
        deals.push_back(open);
    }
    for (auto& offer : values("storeitems.storeitems.itemid"))
        deals.push_back({ by(offer, "buy"), { { gold, number(offer, "price2") } }, { { offer.text, 1 } } });
    for (auto& [goods, price] : standin::kMysticOffers)
        deals.push_back(
            { "buy from the merchant", { { thing(price), price.count } }, { { thing(goods), goods.count } } });
    // A swap that is left without any material would give something for nothing, and the test
    // would fail on it.
    for (auto& swap : values("activity.exchangeInfos.exchange_index")) {
        Deal deal { by(swap, "swap"), {}, {} };
        auto in = "activity.exchangeInfos[exchange_index=" + swap.text + "].";
        // Leaves out the materials that the player chooses, because those may have been free.
        for (auto& part : values(in + "exchangeItems[exchange_type=2].material_id"))
            deal.takes[thing(int(number(part, "material_type")), part.text)] += number(part, "material_num");
        for (auto& part : values(in + "exchangeResult.material_id"))
            deal.gives[thing(int(number(part, "material_type")), part.text)] += number(part, "material_num");
        deals.push_back(deal);
    }
    for (auto& prize : values("vmk.exchange.award_id")) {
        // Translates this table's own numbers for kinds into those of thing(): 8 here is a skill,
        // which is 5 there. Prizes of other kinds are left out.
        static const std::map<int, int> kinds { { 2, 3 }, { 3, 2 }, { 8, 5 }, { 9, 1 }, { 10, 7 } };
        if (auto kind = kinds.find(int(number(prize, "award_type"))); kind != kinds.end())
            deals.push_back({ by(prize, "trade tickets"), { { "4446003", number(prize, "consume_num") } },
                { { thing(kind->second, prize.text), number(prize, "award_num") } } });
    }
}

void summonAndMelt(std::vector<Deal>& deals)
{
    // The generals of each class. The loop over the generals must fill this before the draws below
    // share out their odds.
    std::map<std::string, std::vector<std::string>> classes;
    for (auto& general : values("general.generals.id")) {
        const auto own = thing(1, general.text), soul = thing(2, general.text);
        const double souls = number(general, "summon_num");
        classes[field(*general.record, "class")].push_back(own);
        deals.push_back({ by(general, "summon"), { { soul, souls } }, { { own, 1 } } });
        // A second copy of a general becomes half of the souls that summon one. Summoning for 30
        // souls and getting 15 back is a loss, but a cheap draw could turn this into a profit.
        deals.push_back({ by(general, "have twice"), { { own, 1 } }, { { soul, souls / 2 } } });
        for (auto& rate : values("userinfo.artifice[gclass=" + field(*general.record, "classlevel") + "].gclass")) {
            deals.push_back({ by(general, "melt"), { { own, 1 } },
                { { embers, number(rate, "general2yuanqi") }, { crystals, number(rate, "general2crystal") } } });
            deals.push_back({ by(general, "melt"), { { soul, 1 } },
                { { embers, number(rate, "soul2yuanqi") }, { crystals, number(rate, "soul2crystal") } } });
        }
    }
    // Divides by 10.0 so that the fraction of a gold piece isn't cut off.
    const double ofTen = values("global.globals[id=4].intvalue").at(2).number() / 10.0;
    for (auto& [lottery, cost] : { std::pair { standin::kTicketLottery, Heap { { "4445005", 1 } } },
             { standin::kEpicLottery, Heap { { gold, ofTen } } } }) {
        Deal draw { "draw", cost, {} };
        // The odds are percentages for a whole class, shared evenly by its generals: 5 percent
        // among 20 generals is 0.0025 of each. A class without generals adds nothing, and nothing
        // is divided by zero.
        for (int quality = 1; quality <= standin::kLegendaryClass; ++quality)
            for (auto& drawn = classes[std::to_string(quality)]; auto& general : drawn)
                draw.gives[general] = standin::kOddsOfClasses[lottery][quality - 1] / 100.0 / double(drawn.size());
        deals.push_back(draw);
    }
}

}

// Checks that no chain of deals makes a profit. The test looks for prices at which no deal gives more than it costs. If
// a deal gives more, the test raises the prices of the things that the player pays with, and checks all deals again. If
// players can make a profit in a circle, the prices never stop rising.
TEST(GameData, NoRoundOfDealsBringsMoreThanItTook)
{
    std::vector<Deal> deals;
    sellAndJoin(deals);
    buyAndSwap(deals);
    summonAndMelt(deals);

    // Silver is the measure for all other prices. Its own price stays 1.
    std::map<std::string, double> prices { { silver, 1 } };
    auto worth = [&](const Heap& heap) {
        double sum = 0;
        // A thing seen for the first time gets a tiny price. It mustn't be 0, because prices rise
        // by multiplication.
        for (auto& [name, count] : heap)
            sum += count * prices.try_emplace(name, 0.001).first->second;
        return sum;
    };
    // Points into the vector of deals, which therefore mustn't grow from here on.
    std::map<std::string, const Deal*> raisedBy;
    // Returns the part that makes up most of a heap's worth. The heap mustn't be empty.
    auto dearest = [&](const Heap& heap) {
        return std::ranges::max_element(heap, {}, [&](auto& part) { return part.second * prices[part.first]; })->first;
    };
    // Explains why a thing has become expensive, deal by deal. If the deals form a circle, lists only these deals.
    auto reason = [&](std::string name) {
        std::vector<std::string> steps;
        for (std::set<std::string> seen; raisedBy.contains(name); name = dearest(raisedBy[name]->gives)) {
            auto step =
                "\n  " + raisedBy[name]->name + ": " + nameOf(name) + " for " + nameOf(dearest(raisedBy[name]->gives));
            // The name came up before, so the circle is closed. Steps before its first appearance
            // only led there: from A, B, C and again B, the steps for B and C remain.
            if (!seen.insert(name).second) {
                steps.erase(steps.begin(), std::ranges::find(steps, step));
                break;
            }
            steps.push_back(step);
        }
        std::string told = "These deals go on without end, or sell dearer than they buy:";
        for (auto& step : steps)
            told += step;
        return told;
    };

    constexpr double kDearerThanAnything = 1e12;
    // Any name will do here. It only has to be non-empty, so that the first round runs.
    std::string growing = silver;
    for (int round = 0; round < 300 && !growing.empty(); ++round) {
        growing.clear();
        for (auto& deal : deals) {
            // Silver can't become dearer, so it is taken off both sides and the other things bear
            // the whole difference. If 5 fragments and 100 silver give something worth 150, the
            // fragments must be worth 50. At 0.001 each they are worth 0.005, so the factor is
            // 10000 and their price becomes 10.
            const double paid = deal.takes.contains(silver) ? deal.takes.at(silver) : 0;
            const double before = worth(deal.takes) - paid, after = worth(deal.gives) - paid;
            // The small margin keeps rounding errors from raising prices forever.
            if (after <= before * 1.000001)
                continue;
            const auto dear = dearest(deal.gives);
            // If only silver was paid, there is no price left to raise, and the deal is a profit
            // as it stands.
            ASSERT_GT(before, 0) << reason(dear) << "\n  " << deal.name << ": " << paid << " silver for "
                                 << nameOf(dear);
            for (auto& [name, count] : deal.takes)
                if (name != silver) {
                    growing = name;
                    raisedBy[name] = &deal;
                    ASSERT_LT(prices[name] *= after / before, kDearerThanAnything) << reason(name);
                }
        }
    }
    // Still set if the last of the 300 rounds raised a price. This catches circles that gain too
    // slowly to reach the limit above.
    EXPECT_TRUE(growing.empty()) << reason(growing);
}

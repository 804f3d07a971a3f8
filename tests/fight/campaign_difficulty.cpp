// Checks that the campaign is neither too hard nor too easy. Two new players fight their way through it, with
// everything that the game gives them.

#include "Model/battlemap.pb.h"
#include "Model/equip.pb.h"
#include "Model/explore.pb.h"
#include "Model/general.pb.h"
#include "Model/stage.pb.h"
#include "ModelManager/Lookup.h"
#include "standin/bag.h"
#include "standin/fight.h"
#include "standin/fight_rewards.h"
#include "standin/formation.h"
#include "standin/generals.h"
#include "standin/world.h"
#include "tests/paths.h"

#include <gtest/gtest.h>

using namespace CProto;
using namespace standin;

namespace {

// A newcomer of the given world, who prepares and fights in turn. The rewards of each victory go
// into the player's own state, and the next preparation spends them. Without advice, preparing
// means only taking seats.
class Traveller {
public:
    Traveller(World& home, bool takesAdvice)
        : m_world(home)
        , m_player(home.newcomer("New"))
        , m_advised(takesAdvice)
    {
        for (auto& step : home.table<equip::equiplist>().equipsolids())
            m_prices[{ step.type(), step.quality(), step.solidlevel() }] = int(step.money());
    }

    // Plays the first chapters of the campaign. Returns the stages on which the player lost, once for each defeat.
    std::vector<int> travel(int chapters)
    {
        constexpr int kMainMaps = 6, kFirstOfSecondMap = 201;
        // Without this limit, a stage that the player can't win would keep the loop below going
        // for ever.
        constexpr size_t kMostDefeats = 20;
        auto& table = m_world.table<explore::explorelist>();
        std::vector<int> defeats;
        for (int chapter = 0; chapter < chapters; ++chapter)
            for (int slot = 0; slot < kMainMaps; ++slot) {
                auto& map = table.maps(table.sections(chapter).map_id(slot));
                // The last stage of each map isn't played. The cast keeps the subtraction signed,
                // so a map without stages gives -1 and the loop doesn't run. After the last
                // permitted defeat, the remaining maps pass without a fight.
                for (int index = 0; index < int(map.stage_num()) - 1 && defeats.size() < kMostDefeats; ++index) {
                    const int stage = int(map.stage_id(index));
                    if (stage == kFirstOfSecondMap) // by now, players have drawn these two generals
                        m_player.give({ { Kind::General, 1, 11 }, { Kind::General, 1, 84 } });
                    // Comes after the gift, so that the new generals can take seats, and happens
                    // once for each stage. A repeated attempt therefore differs from the lost one
                    // only in its seed.
                    prepare();
                    EXPECT_GE(m_player.values.level, int(table.sections(chapter).limit_level())) << "at " << stage;
                    while (defeats.size() < kMostDefeats && !wins(stage))
                        defeats.push_back(stage);
                }
            }
        return defeats;
    }

private:
    // Fights once, and on victory also pays the rewards into the player. A defeat changes nothing
    // but the seed.
    bool wins(int id)
    {
        auto& stage = *firstWith(m_world.table<stage::stagelist>().stages(), &stage::stageinfo::id, id);
        auto battle = fight(m_world, sideOf(m_player), sideOfStage(m_world, id), { .stage = id, .seed = ++m_seed });
        if (battle.won())
            payOut(m_player, fightRewardsOf(m_world, stage.award_id(), true), battle.result);
        return battle.won();
    }

    // The order matters. Equipment and practice go to the generals who have seats, and
    // strengthening considers only worn pieces. Practice comes before strengthening, which may use
    // up the silver.
    void prepare()
    {
        takeSeats();
        if (!m_advised)
            return;
        dress();
        practise();
        strengthen();
    }

    // Puts the strongest generals into the largest formation that the player has.
    void takeSeats()
    {
        // Without advice, only formations that need level 1 count, whatever level the player has
        // reached. A needed level of 0 rules a formation out, and of equally large ones the first
        // in the table stays.
        const battlemap::battlemapinfo* largest = nullptr;
        for (auto& map : m_world.table<battlemap::battlemaplist>().battlemaps())
            if (map.needlevel() > 0 && int(map.needlevel()) <= (m_advised ? m_player.values.level : 1)
                && (!largest || map.battlepos_size() > largest->battlepos_size()))
                largest = &map;
        // A multimap, so that generals with equal power don't push each other out.
        std::multimap<int, int, std::greater<>> known;
        for (auto& [id, general] : m_player.state<Generals>().own)
            known.emplace(weightedPower(describeGeneral(m_player, id).base_attributes), id);
        auto& formation = m_player.edit<Formation>();
        formation.map = int(largest->id());
        formation.columns.fill({});
        for (auto next = known.begin(); auto& spot : largest->battlepos())
            if (next != known.end())
                formation.columns[size_t(spot.index()) % formation.columns.size()].general = (next++)->second;
    }

    std::vector<int> fighters()
    {
        std::vector<int> ids;
        for (auto& column : m_player.state<Formation>().columns)
            if (column.general >= 0)
                ids.push_back(column.general);
        return ids;
    }

    const equip::equipinfo& kindOf(const Bag::Grid& piece)
    {
        return *firstWith(m_world.table<equip::equiplist>().equips(), &equip::equipinfo::id, piece.itemid);
    }

    void dress()
    {
        auto& pieces = m_player.edit<Bag>().equipment;
        // The owned pieces for each slot, the best first.
        std::map<unsigned, std::multimap<uint32_t, int, std::greater<>>> bySlot;
        for (auto& [number, grid] : pieces.grids())
            bySlot[kindOf(grid).type()].emplace(gainOfPiece(m_player, number).value, number);
        // All pieces of a slot come off before the best go on. Otherwise, a worn piece that is no
        // longer among the best would stay on beside its successor.
        for (auto& [slot, best] : bySlot) {
            for (auto& [value, number] : best)
                pieces.edit(number).onoffdata = {};
            auto next = best.begin();
            // Empty seats count too, because a piece stores the column of its wearer. With
            // generals in columns 0 and 2, the best piece gets 0 and the second best gets 2.
            for (uint8_t column = 0; auto& [general, assist] : m_player.state<Formation>().columns) {
                if (general >= 0 && next != best.end())
                    pieces.edit((next++)->second).onoffdata = { 1, column, 0 };
                ++column;
            }
        }
    }

    void practise()
    {
        // The player buys a step only while owning more than `kSilverToKeep` times the step's price.
        constexpr int kSteps = 10, kSilverToKeep = 3;
        auto& ladders = m_world.table<general::generallist>().practices();
        for (int id : fighters()) {
            auto& general = m_player.edit<Generals>().own.at(id);
            auto& ladder = *firstWith(ladders, &general::practiceinfo::id, generalRow(m_player, id).practice_data_id());
            auto& step = ladder.practice_level(general.practice);
            // At a price of 100, the player needs at least 301 silver. Paying comes last in the
            // condition because it already takes the costs. Each general gains at most one step in
            // each preparation.
            if (general.practice < kSteps && step.silver_num() * kSilverToKeep < m_player.values.silver
                && m_player.pay({ { Kind::Item, step.item_num(), step.item_id() }, { Kind::Soul, step.soul_num(), id },
                    { Kind::Silver, step.silver_num() } }))
                ++general.practice;
        }
    }

    // Strengthens the equipment while the player has enough silver. Always buys the cheapest next level.
    void strengthen()
    {
        constexpr int kOpensAt = 6, kLevelsForEach = 3;
        auto& pieces = m_player.edit<Bag>().equipment;
        std::multimap<int, int> prices; // the price of the next level of each worn piece
        // Offers a piece's next level, unless the table has no price for it or the piece is at its
        // limit. At player level 6 the limit is 18, so a piece at 17 is offered once more and one
        // at 18 isn't.
        auto offer = [&](int number) {
            auto& piece = pieces.grids().at(number);
            auto& kind = kindOf(piece);
            auto price = m_prices.find({ kind.type(), kind.quality(), piece.equipsolidlevel + 1 });
            if (price != m_prices.end() && piece.equipsolidlevel < kLevelsForEach * m_player.values.level)
                prices.emplace(price->second, number);
        };
        for (auto& [number, piece] : pieces.grids())
            if (piece.onoffdata.ison && m_player.values.level >= kOpensAt)
                offer(number);
        // When the cheapest level can't be paid, neither can the others, so the loop may stop
        // there.
        while (!prices.empty() && m_player.pay({ { Kind::Silver, prices.begin()->first } })) {
            const int number = prices.extract(prices.begin()).mapped();
            ++pieces.edit(number).equipsolidlevel;
            offer(number);
        }
    }

    World& m_world;
    Player& m_player;
    const bool m_advised;
    // Prices of strengthening, by slot, quality and level.
    std::map<std::tuple<unsigned, unsigned, unsigned>, int> m_prices;
    // Grows with each fight, so that attempts differ while each run of the test uses the same
    // seeds.
    uint32_t m_seed = 0;
};

}

TEST(Campaign, IsWonByWhoTakesTheGamesAdviceAndNotWithout)
{
    World world(bundlePath());
    // With advice, 18 maps may cost at most two defeats. Without it, 12 maps must cost more than
    // five.
    const auto advised = Traveller(world, true).travel(3), others = Traveller(world, false).travel(2);
    EXPECT_LE(advised.size(), 2u) << testing::PrintToString(advised);
    EXPECT_GT(others.size(), 5u) << testing::PrintToString(others);
}

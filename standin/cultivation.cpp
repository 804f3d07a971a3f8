// Improving generals: practice (commands 607, 608), fates that the player adds (609), training (614, 615, 315),
// teaching (616, 619) and items that give experience (313).

#include "engine/base/format.h"
#include "Model/equip.pb.h"
#include "Model/general.pb.h"
#include "Model/generalFunction.pb.h"
#include "Model/global.pb.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/Power.h"
#include "network/protocol/GeneralGrowthMessages.h"
#include "network/protocol/ItemMessages.h"
#include "standin/client.h"
#include "standin/formation.h"
#include "standin/generals.h"
#include "standin/missions.h"
#include "standin/odds.h"

using namespace CProto;
using namespace standin;

namespace {

// Handlers for requests that make a general stronger. They look up the general, find the terms in
// the game tables, take the payment and only then change the general and reply. Kungfu points link
// several of them: practice and pills add points, and an accepted training result spends them.
// Training takes two requests, because train stores a proposal in the player's Cultivation state
// and confirmTraining applies or drops it. Teaching is worked out by planTeaching, which serves
// both the forecast and the real thing.
constexpr const char* kTooPoorToCultivate = "You don't have all that it takes.";

// A player's random numbers, and the training result that the player has yet to accept or reject.
struct Cultivation {
    explicit Cultivation(Player&) { }
    // Both ends are included: roll(3, 5) takes the dice modulo 3 and returns 3, 4 or 5. most must
    // not be less than least; if it were one less, the modulo would be by zero.
    int roll(int least, int most) { return least + int(dice() % unsigned(most - least + 1)); }

    // The seed is fixed, so a fresh state gives the same sequence of rolls each time.
    std::minstd_rand dice { 20 };
    // The number of the latest training result. The player's answer must quote it, so an answer to
    // an older result is refused.
    uint16_t serial = 0;
    int trainee = -1; // the general whose training result the player has yet to accept or reject; -1: none
    // Changes to the attributes, not new totals. They mean something only while trainee isn't -1.
    std::array<int, kBaseAttributes> proposal {};
};

const general::generallist& cultivationTable(Client& client)
{
    return client.world.table<general::generallist>();
}

// Returns the player's general. If the player doesn't have the general, refuses the request and returns null.
General* cultivated(Client& client, int id)
{
    if (client.player().owned(Kind::General, id))
        return &client.player().edit<Generals>().own.at(id);
    client.refuse("That general isn't with you.");
    return nullptr;
}

// index counts from 0. A general's practice is the number of finished steps, so index practice is
// the next step and practice - 1 the latest one. Callers take null to mean that there is no such
// step.
const general::practicelevelinfo* stepOfPractice(Client& client, int id, int index)
{
    auto* ladder = firstWith(cultivationTable(client).practices(), &general::practiceinfo::id,
        generalRow(client.player(), id).practice_data_id());
    return ladder ? atIndex(ladder->practice_level(), index) : nullptr;
}

void practise(Client& client, const ZQCMD_CSC_GENERAL_PRACTICECS& request)
{
    const int id = request.general_id;
    auto* general = cultivated(client, id);
    if (!general)
        return;
    // This global value caps practice even if the general's ladder has further steps.
    const int last = client.world.table<global::globallist>().globals(6).intvalue(0);
    auto* step = general->practice < last ? stepOfPractice(client, id, general->practice) : nullptr;
    if (!step)
        return client.refuse("There's nothing left to practise.");
    // The souls must be those of this same general. Nothing on the general has changed yet, so a
    // refusal here leaves it as it was.
    if (!client.player().pay({ { Kind::Item, step->item_num(), step->item_id() }, { Kind::Soul, step->soul_num(), id },
            { Kind::Silver, step->silver_num() } }))
        return client.refuse(kTooPoorToCultivate);
    ++general->practice;
    countErrand(client.player(), kPracticeErrand);
    // A rebuilt value belongs to the step it was rolled for. If it stayed, rebuildGrowth would
    // compare it with the limit of the new step.
    general->rebuiltGrowth = 0;
    general->kungfuPoints += step->add_confu_value();
    ZQCMD_CSC_GENERAL_PRACTICESC reply;
    client.reply(reply);
}

void rebuildGrowth(Client& client, const ZQCMD_CSC_GENERAL_PRACTICE_REBUILDCS& request)
{
    auto& player = client.player();
    const int id = request.general_id;
    auto* general = cultivated(client, id);
    if (!general)
        return;
    auto* table = firstWith(cultivationTable(client).practice_rebuilds(), &general::practicerebuildinfo::id,
        generalRow(player, id).practice_rebuild_data_id());
    // The terms are those of the latest finished step: after three steps, index 2.
    auto* terms = table ? atIndex(table->rebuild_level(), general->practice - 1) : nullptr;
    // At the upper limit another roll couldn't improve anything, so the player isn't charged for
    // one.
    if (!terms || general->rebuiltGrowth == terms->upper_limit())
        return client.refuse("There's nothing to rebuild.");
    if (!player.pay({ { Kind::Item, terms->item_num(), table->item_id() }, { Kind::Silver, terms->silver_num() } }))
        return client.refuse(kTooPoorToCultivate);
    // The roll runs from the step's normal growth to the upper limit. It replaces the earlier
    // value even when it is lower.
    general->rebuiltGrowth = player.state<Cultivation>().roll(
        stepOfPractice(client, id, general->practice - 1)->target_growth_val(), terms->upper_limit());
    ZQCMD_CSC_GENERAL_PRACTICE_REBUILDSC reply;
    client.reply(reply);
}

// A general has only one added fate. A new one replaces the old one.
void addFate(Client& client, const ZQCMD_CSC_GENERAL_ADD_ADDITION_FATECS& request)
{
    auto& player = client.player();
    auto* general = cultivated(client, request.general_id);
    if (!general)
        return;
    auto* fate =
        firstWith(cultivationTable(client).generaladditionfates(), &general::additionfateinfo::id, request.fate);
    const int card = int(request.card);
    // With relation type 0 the card is another general, whom the player must own. Otherwise it is
    // a piece of equipment, which only has to exist in the table.
    const bool withGeneral = fate && fate->relation_type() == 0;
    auto isPiece = [&] {
        return firstWith(client.world.table<equip::equiplist>().equips(), &equip::equipinfo::id, card) != nullptr;
    };
    if (!fate || (withGeneral ? card == request.general_id || !player.owned(Kind::General, card) : !isPiece()))
        return client.refuse("No fate ties these two.");
    if (!player.pay({ { Kind::Item, int(fate->cost_item_num()), int(fate->cost_item_id()) },
            { Kind::Silver, int(fate->cost_silver()) } }))
        return client.refuse(kTooPoorToCultivate);

    ZQCMD_CSC_GENERAL_ADD_ADDITION_FATESC reply;
    reply.stars = int8_t(player.state<Cultivation>().roll(int(fate->quality()), int(fate->quality()) + kExtraStars));
    // The strength grows with both quality and stars: quality 3 with 3 stars gives 5 * 3 * 3 = 45.
    // The fate must be stored before the next line describes it.
    general->addedFate = { fate->name(), card, 5 * reply.stars * int(fate->quality()) };
    reply.desc = describeFate(client.world, *general->addedFate);
    client.reply(reply);
}

constexpr int kTrainingSteps[kBaseAttributes] = { 8, 1, 1, 1, 1 }; // health changes in steps of eight

// Takes the payment and rolls a proposal, but leaves the general's attributes alone until
// confirmTraining. The price isn't returned if the player rejects the result.
void train(Client& client, const ZQCMD_CSC_TRAININGCS& request)
{
    auto& player = client.player();
    auto* general = cultivated(client, request.general_id);
    if (!general)
        return;
    auto* way = firstWith(cultivationTable(client).training(), &general::traininginfo::training_type, request.type);
    const int times = request.times;
    if (general->kungfuPoints <= 0)
        return client.refuse("Training takes kungfu points.");
    const auto limits = describeGeneral(player, request.general_id).kungfu_attributes;
    bool canAdd = false;
    // One attribute with room for a whole step is enough. Health at 95 of 100 has no room, since
    // 95 + 8 is 103, but another attribute at 99 of 100 has.
    for (size_t i = 0; i < general->kungfu.size(); ++i)
        canAdd |= general->kungfu[i] + kTrainingSteps[i] <= int(limits[int(i)].max_value);
    if (!canAdd)
        return client.refuse("Training can't add any more for now.");
    if (!way
        || !player.pay({ { Kind::Item, times * int(way->training_pill_num()), int(way->training_pill_id()) },
            { Kind::Silver, times * int(way->silver()) }, { Kind::Gold, times * int(way->gold()) } }))
        return client.refuse(kTooPoorToCultivate);

    auto& state = player.state<Cultivation>();
    state.trainee = request.general_id;
    // The rounds below add to the proposal, so it has to start from zero. This also discards an
    // earlier result that the player never answered.
    state.proposal = {};
    const auto& range = kTrainingChanges[request.type != 0];
    for (int round = 0; round < times; ++round)
        for (size_t i = 0; i < state.proposal.size(); ++i) {
            // Each change is tried on a copy. One that breaks a rule is dropped alone, and the
            // changes kept before it stay.
            auto tried = state.proposal;
            // For health, a roll of 2 means a change of 16.
            tried[i] += kTrainingSteps[i] * state.roll(range.least, range.most);
            const int trained = general->kungfu[i] + tried[i];
            // The larger of the two is the bound, so a value already above its maximum doesn't
            // block itself: with now at 50 and most at 45, results up to 50 still pass.
            auto [now, most] = limits[int(i)];
            // Accepting the result will cost one kungfu point for each point of combat power that it adds.
            if (trained >= 0 && trained <= int(std::max(now, most)) && weightedPower(tried) <= general->kungfuPoints)
                state.proposal = tried;
        }

    ZQCMD_CSC_TRAININGSC reply;
    reply.general_id = request.general_id;
    reply.serial = ++state.serial;
    // Attributes without a change are sent too, as zeros, so the client gets one entry for each
    // attribute in index order.
    for (uint8_t attribute = 0; int change : state.proposal)
        reply.changes.push_back({ attribute++, int16_t(change) });
    client.reply(reply);
}

void confirmTraining(Client& client, const ZQCMD_CSC_TRAINING_CONFIRMCS& request)
{
    auto& state = client.player().state<Cultivation>();
    // trainee is -1 once a result has been answered, so sending the same confirmation twice can't
    // apply it twice.
    if (request.serial != state.serial || state.trainee < 0)
        return client.refuse();
    // The result is closed before anything else happens, whether the player accepts or rejects it,
    // and even if the general is gone.
    auto* general = cultivated(client, std::exchange(state.trainee, -1));
    if (!general)
        return;
    if (request.accept) {
        // The points are charged here and not in train, so a rejected result costs none. A
        // proposal with a weighted power of 12 turns 60 points into 48.
        general->kungfuPoints -= weightedPower(state.proposal);
        for (size_t i = 0; i < state.proposal.size(); ++i)
            general->kungfu[i] += state.proposal[i];
    }
    ZQCMD_CSC_TRAINING_CONFIRMSC reply;
    client.reply(reply);
}

void tradePillsForKungfu(Client& client, const ZQCMD_CSC_ITEM_2_KUNGFU_PTSCS& request)
{
    constexpr int kPills = 10, kPoints = 20;
    auto* general = cultivated(client, request.general_index);
    if (!general)
        return;
    // The pill is the one that the first row of the training table uses.
    if (!client.player().pay({ { Kind::Item, kPills, int(cultivationTable(client).training(0).training_pill_id()) } }))
        return client.refuse(engine::format("%d pills make %d kungfu points.", kPills, kPoints));
    general->kungfuPoints += kPoints;
    ZQCMD_CSC_ITEM_2_KUNGFU_PTSSC reply;
    client.reply(reply);
}

// One general teaches another. The teacher starts again from level 1. Special teaching passes on all of the teacher's
// experience, and normal teaching four fifths.

struct Teaching {
    General pupil; // the pupil after the teaching
    // The teacher's own souls that practice has cost. Both kinds of teaching return them in full.
    int souls = 0;
    Amount medals { Kind::Item, 0 }; // spent on the teacher's practice; the player gets them back
};

// Works on a copy of the pupil, so that a forecast doesn't alter the stored one. Returns nothing
// if either general is missing, the teacher stands in the formation as general or assistant, or
// the teacher's level isn't higher. The last rule also stops a general from teaching itself.
std::optional<Teaching> planTeaching(Client& client, const KungfuTransmit& wish)
{
    auto& player = client.player();
    auto& own = player.state<Generals>().own;
    const int teacher = wish.picked_general, pupil = wish.general_id;
    auto standsHere = [=](auto& column) { return column.general == teacher || column.assist == teacher; };
    if (!own.contains(teacher) || !own.contains(pupil) || own.at(teacher).level <= own.at(pupil).level
        || firstWhere(player.state<Formation>().columns, standsHere))
        return {};

    // Type 0 is normal teaching. The division rounds down: 13 becomes 52 / 5 = 10.
    auto share = [&](int all) { return wish.type == 0 ? all * 4 / 5 : all; };
    Teaching teaching { own.at(pupil) };
    addExperience(player, pupil, teaching.pupil, share(totalExperience(player, teacher, own.at(teacher))));
    for (int index = 0; index < own.at(teacher).practice; ++index) {
        auto* step = stepOfPractice(client, teacher, index);
        teaching.souls += step->soul_num();
        // The counts of all steps are summed under the item id of the latest one, which relies on
        // a ladder asking for the same item throughout.
        teaching.medals = { Kind::Item, teaching.medals.count + step->item_num(), step->item_id() };
    }
    // The share is taken from the sum, so rounding happens once: three steps of 3 medals return 9
    // * 4 / 5 = 7, not three times 2.
    teaching.medals.count = share(teaching.medals.count);
    return teaching;
}

void foretellTeaching(Client& client, const ZQCMD_CSC_KUNGFU_TRANSMIT_QUERYCS& request)
{
    ZQCMD_CSC_KUNGFU_TRANSMIT_QUERYSC reply;
    // An impossible teaching isn't refused here; the reply goes out with its initial values.
    if (auto teaching = planTeaching(client, request)) {
        reply.level = uint32_t(teaching->pupil.level);
        reply.soul_general = int16_t(request.picked_general);
        reply.soul_count = teaching->souls;
        if (teaching->medals.count > 0)
            reply.returned.push_back({ uint32_t(teaching->medals.id), teaching->medals.count });
    }
    client.reply(reply);
}

void teach(Client& client, const ZQCMD_CSC_KUNGFU_TRANSMITCS& request)
{
    constexpr int kJournal = 4449001, kBoundJournal = 4449002;
    auto& player = client.player();
    // The plan is made afresh, because the generals may have changed since the forecast.
    auto teaching = planTeaching(client, request);
    if (!teaching)
        return client.refuse("That teacher has nothing to teach.");
    auto& own = player.edit<Generals>().own;
    // The price depends on how far the teacher has practised. A practice level without a row is
    // refused like a lack of items.
    auto* cost = firstWith(client.world.table<generalFunction::general_function_list>().kungfu_transmit(),
        &generalFunction::kungfu_transmit_info::practice_level, own.at(request.picked_general).practice);
    if (!cost
        || !player.pay({ request.type == 0 ? Amount { Kind::Item, cost->normal_cost(), kJournal }
                                           : Amount { Kind::Item, cost->super_cost(), kBoundJournal } }))
        return client.refuse(kTooPoorToCultivate);
    own.at(request.general_id) = teaching->pupil;
    // The teacher becomes a new general in everything but the added fate, so practice, kungfu and
    // kungfu points are lost as well.
    own.at(request.picked_general) = { .addedFate = own.at(request.picked_general).addedFate };
    // The amounts come from the plan, since the reset teacher has no practice left to count.
    player.give({ teaching->medals, { Kind::Soul, teaching->souls, request.picked_general } });
    ZQCMD_CSC_KUNGFU_TRANSMITSC reply;
    client.reply(reply);
}

int experienceOfItem(World& world, int item) // the experience that the item gives; 0: none
{
    // Rows read "item|experience". With the bar in the prefix, item 12 matches "12|500", which
    // gives 500, but not "123|900".
    const auto start = std::to_string(item) + '|';
    auto* tale = firstWhere(
        world.table<global::globallist>().globals(5).strvalue(), [&](auto& row) { return row.starts_with(start); });
    return tale ? std::stoi(tale->substr(start.size())) : 0;
}

// Uses up the requested number of items. Stops early when the player has no more of them, or when the general reaches
// the highest level allowed.
void useExperienceItems(Client& client, const ZQCMD_CSC_ITEM_2_EXPCS& request)
{
    auto& player = client.player();
    const int item = int(request.itemid), worth = experienceOfItem(client.world, item);
    auto* general = cultivated(client, request.general_index);
    if (!general)
        return;
    // Asked again before each item, because the item before it may have raised the level.
    auto mayGrow = [&] { return general->level < topLevelOfGenerals(player); };
    if (!mayGrow())
        return client.refuse(engine::format("You can lead generals up to level %d.", general->level));
    ZQCMD_CSC_ITEM_2_EXPSC reply;
    auto& [exp, levels] = reply.gains;
    // Payment comes last in the condition, so an item is taken only when it will be used. With a
    // request for ten and three in the bag, three are used.
    for (uint32_t i = 0; i < request.count && worth && mayGrow() && player.pay({ { Kind::Item, 1, item } }); ++i) {
        exp += uint32_t(worth);
        levels += uint32_t(addExperience(player, request.general_index, *general, worth));
    }
    // No experience means that no item was used up: the item gives none, the count was 0 or the
    // bag has none.
    if (exp == 0)
        return client.refuse("You have none of these.");
    reply.itemid = request.itemid;
    reply.general_index = request.general_index;
    client.reply(reply);
}

}

// The request type in each handler's signature tells which message it answers, so no command is
// named here.
void standin::addCultivation(Rules& rules)
{
    rules.answer(practise);
    rules.answer(rebuildGrowth);
    rules.answer(addFate);
    rules.answer(train);
    rules.answer(confirmTraining);
    rules.answer(tradePillsForKungfu);
    rules.answer(foretellTeaching);
    rules.answer(teach);
    rules.answer(useExperienceItems);
}

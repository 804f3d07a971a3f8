/*
 * Times how fast the game's own message classes encode and decode, against Protocol Buffers with
 * the same contents. For each message, a fill function makes the data, Mirror turns it into bytes
 * that the peer class parses, and a check makes sure that both sides hold the same. Then each side
 * works on its own buffer, and the time is given per message.
 */
#include "benchmarks/bench.h"
#include "benchmarks/mirror.h"
#include "codec.pb.h"
#include "network/protocol/BagMessages.h"
#include "network/protocol/BattleRecordMessages.h"

#include <memory>
#include <stdexcept>
#include <vector>

using namespace CProto;

namespace {

// Fills a battle record with ten generals, each of whom attacks once per round.
void fill(ZQCMD_SC_BATTLESC& battle)
{
    ProtoBattleField& field = battle.field;
    field.stage = 1200;
    field.result = { 1, 40, {} };
    field.camps = { { { 0x1234567890 } }, { { 0x9876543210 } } };
    field.flags = { 9 };
    field.total_fights = 1;
    field.total_turns = 40;
    field.fights = { { 1, { 3, 4 }, { 0, 2 }, { 0, 1, 2, 3, 4, 5, 6, 7, 8, 9 } } };
    // Generals 0 to 4 stand at positions 0 to 4, and generals 5 to 9 at 15 to 19. The turns and
    // attack orders below use the same numbers.
    const auto position = [](int general) { return static_cast<int8_t>(general < 5 ? general : general + 10); };
    for (uint16_t i = 0; i < 10; ++i) {
        field.generals.push_back({ 1000u + i, -1, position(i), 100 });
        field.result.generals.push_back({ i, position(i), 40, -5 });
    }
    // The nodes give the order of events. Each one holds a kind and an index into the list of that
    // kind, so the index must fit the entry's place there.
    const auto happens = [&](ProtoBattleFightNode::Kind kind, int index) {
        field.nodes.push_back({ kind, static_cast<uint16_t>(index) });
    };
    // Each round adds 3 nodes of its own and 10 for skills, so 40 rounds give 520 nodes and 400
    // skills.
    for (int8_t round = 0; round < 40; ++round) {
        field.rounds.push_back({ round });
        field.turns.push_back({ round, { { 0, 10 }, { 1, 20 }, { 15, 30 }, { 16, 40 } } });
        field.attack_orders.push_back({ { 0, 15, 1, 16, 2, 17, 3, 18, 4, 19 } });
        happens(ProtoBattleFightNode::round, round);
        happens(ProtoBattleFightNode::turn, round);
        happens(ProtoBattleFightNode::attackOrder, round);
        for (int i = 0; i < 10; ++i) {
            ProtoBattleSkillInfo skill;
            skill.skill = 3000 + i;
            skill.attackers = { { position(i), { 80, 0, { 1 }, 40 } } };
            // Gives one to three defenders. General 2, for example, hits the positions of generals
            // 9, 8 and 7, which are 19, 18 and 17.
            for (int hit = 0; hit <= i % 3; ++hit)
                skill.defenders.push_back({ position(9 - hit), { 70, -1234, { 4 }, 30 } });
            // Only every other skill has impacters, so both empty and filled lists are measured.
            if (i % 2)
                skill.impacters = { { 0, { 501, 502 }, position(9), { 70, 0, {}, 30 } } };
            skill.rage = { 10, 20 };
            skill.score = { 100 * round, 90 * round };
            // The size before the push is the index that this skill is about to get. After the
            // push it would be one too high.
            happens(ProtoBattleFightNode::skill, field.skills.size());
            field.skills.push_back(std::move(skill));
        }
    }
}

// Fills the bag with 255 items and 255 pieces of equipment, the most that the message can contain.
void fill(ZQCMD_SC_USERBAG_SYNSC& bag)
{
    bag.version = 1;
    bag.itemgridcnt = bag.equipgridcnt = 255;
    for (uint16_t i = 0; i < 255; ++i) {
        stContainerGridData grid { .present = { 0xFF },
            .gridid = i,
            .changeflag = 1,
            .itemid = 4000000u + i,
            .bindtype = 1,
            .bandstatus = 1,
            .guid = 0x1234567890ABCDEFu + i,
            .overlap = 20,
            .timeoutvalue = 86400 };
        // The list takes a copy, so the equipment fields that are added to `grid` below don't
        // reach the items.
        bag.items.push_back(grid);
        grid.present.push_back(0x7B);
        grid.equipsolidlevel = 12;
        grid.equipgradelevel = 3;
        grid.equipgradespirit = 5000;
        grid.equipsignattrs = { { 1, 120, 1 }, { 2, 80, 1 }, { 3, 300, 1 }, { 4, 15, 1 }, { 5, 7, 1 } };
        grid.equipskillstatus = 1;
        grid.onoffdata = { 1, 2, 1 };
        grid.solidsilver = 20000;
        bag.equips.push_back(grid);
    }
}

// Clears the bit masks that say which fields are present, because Protocol Buffers don't need them. Only the records of
// the bag have such masks.
void dropMasks(peer::Battle&) { }
void dropMasks(peer::Bag& bag)
{
    for (auto* grids : { bag.mutable_items(), bag.mutable_equips() })
        for (peer::Grid& grid : *grids)
            grid.clear_present();
}

// Needs a `fill` for Body and a `dropMasks` for Peer, both declared above.
template <class Body, class Peer>
void addCases(Bench& bench, const std::string& name)
{
    struct Messages {
        std::unique_ptr<Body> body = std::make_unique<Body>();
        Peer peer;
        std::vector<unsigned char> buffer = std::vector<unsigned char>(1 << 20);
        // Starts as the room in the buffer. Encode replaces it with the number of bytes written,
        // which the decoding case then reads.
        unsigned int length = 1 << 20;
        std::string peerBuffer;

        Messages()
        {
            fill(*body);
            const std::string mirrored = Mirror::of(*body);
            // The peer must write back exactly the bytes that it parsed. Otherwise the two sides
            // would be timed with different contents.
            if (!peer.ParseFromString(mirrored) || peer.SerializeAsString() != mirrored)
                throw std::runtime_error("codec.proto doesn't match the message classes");
            // Comes after the check, because the mirrored bytes still contain the masks, and
            // before peerBuffer is made, so that the peer isn't timed with them.
            dropMasks(peer);
            peerBuffer = peer.SerializeAsString();
            body->Encode(buffer.data(), length);
        }
    };
    constexpr int times = 100;
    // Turns milliseconds for 100 calls into microseconds for one: 5 ms becomes 5 * 1000 / 100 = 50
    // us.
    const auto microseconds = [](const auto& ours, const auto& peer) {
        const auto repeat = [](const auto& once) {
            return [&once] {
                for (int i = 0; i < times; ++i)
                    once();
            };
        };
        const Measure all = compare(repeat(ours), repeat(peer));
        return Measure { all.ours * 1000 / times, all.peer * 1000 / times, "us" };
    };

    // The messages are built inside the function, so a case that the filter leaves out costs
    // nothing.
    bench.add(name + ".encode", [&] {
        Messages messages;
        return microseconds(
            [&] {
                // Set anew for each call, because Encode overwrites it with the length of the
                // message.
                unsigned int room = static_cast<unsigned int>(messages.buffer.size());
                messages.body->Encode(messages.buffer.data(), room);
            },
            [&] { messages.peer.SerializeToArray(messages.peerBuffer.data(), int(messages.peerBuffer.size())); });
    });
    bench.add(name + ".decode", [&] {
        Messages messages;
        return microseconds(
            [&] {
                // Both sides decode into a new object each time, so making and destroying it
                // counts for both, and no list is left over from the previous call.
                const auto body = std::make_unique<Body>();
                unsigned int length = messages.length;
                body->Decode(messages.buffer.data(), length);
            },
            [&] {
                const auto peer = std::make_unique<Peer>();
                peer->ParseFromString(messages.peerBuffer);
            });
    });
}

}

void addCodecCases(Bench& bench)
{
    addCases<ZQCMD_SC_BATTLESC, peer::Battle>(bench, "codec.battle");
    addCases<ZQCMD_SC_USERBAG_SYNSC, peer::Bag>(bench, "codec.bag");
}

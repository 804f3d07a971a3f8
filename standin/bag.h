#pragma once

#include "network/protocol/BagMessages.h"
#include "standin/goods.h"

#include <map>
#include <set>

namespace item {
class iteminfo;
}

namespace standin {

class Client;
class Player;
class World;

// A player's items and equipment. For payments and rewards, call Player::pay and Player::give. This class is for code
// that works with single slots, which the protocol calls grids.
class Bag {
public:
    using Grid = CProto::stContainerGridData;

    // One of the bag's two containers: items or equipment. Only its changed grids are pushed.
    class Container {
    public:
        const std::map<int, Grid>& grids() const { return m_grids; } // by grid number
        Grid& edit(int grid); // throws if the grid is empty
        Grid& add(int id); // uses the first free grid, and starts with a count of 0
        void remove(int grid);

    private:
        friend Bag;
        void takeUntold(CProto::List<Grid>& list); // adds changed grids to the list until it's full

        std::map<int, Grid> m_grids;
        std::set<int> m_untold;
    };

    explicit Bag(Player& player);
    void tell(Client& client);
    void tellAll(Client& client);

    int wornGrid(int column, bool assist, int slot) const; // the grid of the equipment worn in that slot; -1: none
    void discard(int grid); // removes a piece of equipment; the card album remembers that the player had it
    void changeItems(int id, int by);
    // If `by` is negative, removes the least improved pieces first, but never worn ones.
    void changeEquipment(int id, int by);

    Container items, equipment;

private:
    World& m_world;
    std::set<uint32_t> m_discarded;
    bool m_discardedTold = false;
    uint8_t m_version = 0;
};

bool isStale(World& world, const item::iteminfo& item);

// What a piece of equipment adds to its wearer's attributes, including its strengthening and refining.
struct PieceGain {
    int attribute;
    uint32_t value;
};
PieceGain gainOfPiece(Player& player, int grid);

// Returns the id of an item, general, skill or the like. `word` is its name in the game or the id itself, because test
// commands can use both.
int thingOf(World& world, Kind kind, const std::string& word);

}

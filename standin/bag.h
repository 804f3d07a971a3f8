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

// A player's items and equipment. Rules pay and give them as goods, and use this class only for single grids.
class Bag {
public:
    using Grid = CProto::stContainerGridData;

    // The items or the equipment. Only changed grids are pushed.
    class Half {
    public:
        const std::map<int, Grid>& grids() const { return m_grids; } // by their numbers
        Grid& edit(int grid); // throws when it's empty
        Grid& add(int id); // in the first free grid, with a count of 0
        void remove(int grid);

    private:
        friend Bag;
        void takeUntold(CProto::List<Grid>& list); // moves as many changed grids as fit into the list

        std::map<int, Grid> m_grids;
        std::set<int> m_untold;
    };

    explicit Bag(Player& player);
    void tell(Client& client);
    void tellAll(Client& client);

    int wornGrid(int column, bool assist, int slot) const; // -1: nothing
    void discard(int grid); // a piece of equipment, which the card album remembers
    void changeItems(int id, int by);
    void changeEquipment(int id, int by); // never takes worn pieces; the least improved go first

    Half items, equipment;

private:
    World& m_world;
    std::set<uint32_t> m_discarded;
    bool m_discardedTold = false;
    uint8_t m_version = 0;
};

bool isStale(World& world, const item::iteminfo& item);

// What the piece in a grid adds to its wearer's attributes, with strengthening and refining.
struct PieceGain {
    int attribute;
    uint32_t value;
};
PieceGain gainOfPiece(Player& player, int grid);

// For orders: finds a thing by the name that players read, or by its id.
int thingOf(World& world, Kind kind, const std::string& word);

}

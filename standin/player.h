#pragma once

#include "network/protocol/PlayerInfoMessages.h"
#include "standin/goods.h"

#include <functional>
#include <memory>
#include <string>
#include <typeindex>
#include <unordered_map>

namespace standin {

class Client;
class World;

// All that the game server knows of somebody. What a feature knows is a struct in the feature's file, of the wire's
// records:
//
//     struct Pets {
//         explicit Pets(Player& player) { if (player.isOldHand) ... } // at its first use
//         void tell(Client& client); // pushes it, or what has changed
//         std::vector<PetGrid> grids;
//     };
//
// Whatever an answer or an order changes by `edit`, `pay`, `give` or in `values` is pushed once when it's through.
class Player {
public:
    Player(World& world, std::string account, uint64_t guid, bool hasPlayed);

    World& world;
    const std::string account;
    const uint64_t guid;
    const bool isOldHand; // has played for weeks; else the character is new, or yet to be made
    bool hasCharacter;
    uint16_t guideProgress = 17; // all guides are behind them
    CProto::ZQCMD_CSC_USERINFO_SYNSC values; // what command 201 tells
    int64_t toldTime; // when the features have last heard that time passes

    // To read it, and for changes that the answer itself tells.
    template <class State>
    State& state()
    {
        auto& kept = m_states[typeid(State)];
        if (!kept)
            kept = std::make_shared<State>(*this);
        return *static_cast<State*>(kept.get());
    }
    template <class State>
    State& edit()
    {
        auto& changed = state<State>();
        tellLater(typeid(State), [&changed](Client& client) { changed.tell(client); });
        return changed;
    }

    int64_t owned(Kind kind, int id = 0);
    bool pay(const Goods& cost); // all of it, or nothing when something is short
    void give(const Goods& reward);
    bool mayUse(int feature) const; // once the level opens it, by the ButtonManager's number
    // What the VIP level grants, or one that is so much higher, by the privilege's id. 0: nothing.
    int privilege(int id, int higherVipLevel = 0) const;

    // Those that have changed, and those that are to be told anyway, by their bits in the message.
    void tellValues(
        Client& client, const std::function<bool(int bit)>& anyway = [](int) { return true; });
    void tellChanges(Client& client);

private:
    void tellLater(std::type_index state, std::function<void(Client&)> tell);

    std::unordered_map<std::type_index, std::shared_ptr<void>> m_states;
    std::vector<std::pair<std::type_index, std::function<void(Client&)>>> m_untold;
    CProto::ZQCMD_CSC_USERINFO_SYNSC m_told; // the values as the client has them
};

// Whoever is too young for a feature is refused, and told from which level on it's open.
bool requireFeature(Client& client, int feature);

}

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

// All that the game server knows about a player. Each feature keeps its part in a struct in its own file, made of the
// protocol's records:
//
//     struct Pets {
//         explicit Pets(Player& player) { if (player.isOldHand) ... } // at its first use
//         void tell(Client& client); // pushes it, or what has changed
//         std::vector<PetGrid> grids;
//     };
//
// What a request's handler or an order changes through `edit`, `pay`, `give` or `values` is pushed once, after it has
// run.
class Player {
public:
    Player(World& world, std::string account, uint64_t guid, bool hasPlayed);

    World& world;
    const std::string account;
    const uint64_t guid;
    const bool isOldHand; // has played for weeks; else the character is new, or yet to be made
    bool hasCharacter;
    uint16_t guideProgress = 17; // all guides are finished
    CProto::ZQCMD_CSC_USERINFO_SYNSC values; // what command 201 sends
    int64_t toldTime; // when the features were last notified that time has passed

    // For reading, and for changes that the reply itself contains.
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
    bool pay(const Goods& cost); // all or nothing; false: something is short
    void give(const Goods& reward);
    bool mayUse(int feature) const; // by the ButtonManager's number; the player's level opens features
    // What the VIP level grants, or one that is `higherVipLevel` above it, by the privilege's id. 0: nothing.
    int privilege(int id, int higherVipLevel = 0) const;

    // Pushes the values that have changed, and those for which `anyway` is true, by their bits in the message.
    void tellValues(
        Client& client, const std::function<bool(int bit)>& anyway = [](int) { return true; });
    void tellChanges(Client& client);

private:
    void tellLater(std::type_index state, std::function<void(Client&)> tell);

    std::unordered_map<std::type_index, std::shared_ptr<void>> m_states;
    std::vector<std::pair<std::type_index, std::function<void(Client&)>>> m_untold;
    CProto::ZQCMD_CSC_USERINFO_SYNSC m_told; // the values as the client has them
};

// False: the player's level is too low for the feature. The request was refused, with the level that opens it.
bool requireFeature(Client& client, int feature);

}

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

// All that the game server knows about a player. Each feature defines a struct for its part of the data, in the
// feature's own file:
//
//     struct Pets {
//         explicit Pets(Player& player) { if (player.isAdvanced) ... } // runs at the first use
//         void tell(Client& client); // pushes everything, or the changes
//         std::vector<PetGrid> grids;
//     };
//
// When a request's handler or a test command changes something through `edit`, `pay`, `give` or `values`, the client is
// sent the changes once, after the handler has run.
class Player {
public:
    Player(World& world, std::string account, uint64_t guid, bool hasPlayed);

    World& world;
    const std::string account;
    const uint64_t guid;
    // An advanced account, for testing late features; false: a new player, who may not have a character yet.
    const bool isAdvanced;
    bool hasCharacter;
    uint16_t guideProgress = 17; // 17: all guides are finished
    CProto::ZQCMD_CSC_USERINFO_SYNSC values; // the player's own values, which command 201 sends to the client
    int64_t toldTime; // when the handlers from Rules::onPass last ran for this player

    // Returns a feature's state. Use this function for reading, and for changes that the reply reports to the client
    // anyway. For all other changes, use edit(), which also pushes the state to the client.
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
    bool pay(const Goods& cost); // all or nothing; false: the player lacks something
    void give(const Goods& reward);
    // Gives one part of a reward, and returns what the player gets: a general or pet that they already have becomes
    // souls.
    Amount giveOne(const Amount& promised);
    bool mayUse(int feature) const; // `feature` is an id from FeatureIds.h; the player's level unlocks features
    // Returns the value of a VIP privilege at the player's VIP level, or `higherVipLevel` levels above it.
    // Returns 0 if that level doesn't have the privilege.
    int privilege(int id, int higherVipLevel = 0) const;

    // Pushes the values that have changed, and those for which `anyway` returns true. `bit` is the value's bit in the
    // message.
    void tellValues(
        Client& client, const std::function<bool(int bit)>& anyway = [](int) { return true; });
    void tellChanges(Client& client);

private:
    void tellLater(std::type_index state, std::function<void(Client&)> tell);

    std::unordered_map<std::type_index, std::shared_ptr<void>> m_states;
    std::vector<std::pair<std::type_index, std::function<void(Client&)>>> m_untold;
    CProto::ZQCMD_CSC_USERINFO_SYNSC m_told; // the values that were last sent to the client
};

// Refuses the request and returns false if the player's level is too low for the feature. The client then shows which
// level unlocks it.
bool requireFeature(Client& client, int feature);

}

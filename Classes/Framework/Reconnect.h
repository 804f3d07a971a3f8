#pragma once

#include "Framework/SceneOwner.h"

#include <cstdint>
#include <functional>
#include <set>

// When the player reconnects after a lost connection, the session goes on, but requests that were pending never get
// their replies. So all open screens must return to the state that they had when they were opened:
//
// 1. Changes that were shown before the server confirmed them are undone. The manager registers how:
//
//        onReply(&BattleArrayManager::parseChangeResult);
//        onAnswersLost([] { BattleArrayManager::Instance()->dropEdits(); });
//
// 2. All listeners receive kBackInGame. It's for other things that wait for a reply, such as a disabled button:
//
//        listen({ kBackInGame }, [this] { setBusy(false); });
//
// 3. What a screen requests when it opens is requested again. The screen declares this request in `init` or `onEnter`:
//
//        requestOnOpen(*this, [] { DataPacketFactory::SendFriendList(); });
//
// 4. If a lost request would have closed or emptied a screen, that happens now. The server may have carried out the
//    request, and a second tap would pay again. If it hasn't, the player only has to open the screen again. The screen
//    names the requests, and what to do:
//
//        assumeDoneOnReconnect(*this, { ZQCMD_CSC_LEAGUE_BUILDINGLEVELUP }, &Screen::close);
//
//    A text that the player has written, such as a letter, stays.
//
// 5. Each screen's `refresh` is called, to show the managers' state.
//
// A hub (Hub.h) recreates its panel by itself.
//
// After a reconnect, a server may resend everything that it sends at a login, only the changes, or nothing. Code that
// would mistake these messages for news can check `isResyncing`. The messages list what the player has, but not what
// the player has lost meanwhile. So two more steps follow if the server has resent everything:
//
// 6. The managers drop entries that weren't resent:
//
//        static ResyncedKeys told;
//        told.hear(list.pets, &PetGrid::grid_id); // in the list's handler
//        onResynced([] { PetManager::Instance()->dropMissing(); }); // erases the pets that `told.lacks(pet.grid_id)`
//
// 7. Each screen's `refresh` is called once more.
//
// Messages count as news again as soon as the server replies to the first request after the reconnect.
inline constexpr ServerCommand kBackInGame { 65001 }; // sent only inside the client

void onAnswersLost(std::function<void()> takeBack, std::source_location line = std::source_location::current());
void requestOnOpen(
    SceneOwnerBase& screen, const UiAction<>& question, std::source_location line = std::source_location::current());
void assumeDoneOnReconnect(SceneOwnerBase& screen, std::initializer_list<int> requests, const UiAction<>& asIfDone,
    std::source_location line = std::source_location::current());

bool isResyncing();
void onResynced(std::function<void()> dropMissing, std::source_location line = std::source_location::current());

// Collects the keys of the entries that the server has resent since the last reconnect.
class ResyncedKeys {
public:
    template <class List, class KeyOf>
    void hear(const List& list, KeyOf keyOf)
    {
        if (!begin())
            return;
        for (auto& record : list)
            m_keys.insert(int64_t(std::invoke(keyOf, record)));
    }
    bool lacks(int64_t key) const; // always false if no list was resent

private:
    bool begin();

    std::set<int64_t> m_keys;
    int m_return = 0; // number of the reconnect after which `m_keys` was collected
};

// For the code that handles the connection
void dropUnansweredRequests(); // called before reconnecting
void reopenScreens(); // called after reconnecting
void onReplyReceived(); // called for each reply; the first one after a reconnect ends the resync
void markResyncComplete(); // called when the server resends everything, not only changes
void finishResync(); // called when the resync is complete
void refreshScreens();

#pragma once

#include "Framework/SceneOwner.h"

#include <cstdint>
#include <functional>
#include <set>

// When the connection is lost and the player reconnects, the session goes on, but pending requests will never get their
// replies. All open screens then return to the state of having just been opened:
//
// 1. Changes that were made before their reply came are undone. The manager registers how, next to the reply's handler:
//
//        onReply(&BattleArrayManager::parseChangeResult);
//        onAnswersLost([] { BattleArrayManager::Instance()->dropEdits(); });
//
// 2. All listeners receive kBackInGame. It's for anything else that waits, such as a button that is off meanwhile:
//
//        listen({ kBackInGame }, [this] { setBusy(false); });
//
// 3. What a screen requests as it opens is requested again. The screen declares it once, in `init` or `onEnter`:
//
//        requestOnOpen(*this, [] { DataPacketFactory::SendFriendList(); });
//
// 4. What a lost request would have closed or emptied on success is closed or emptied now. The server may have carried
//    it out, and the same tap would pay again. If it hasn't, the player only has to tap once more. The screen names the
//    requests:
//
//        assumeDoneOnReconnect(*this, { ZQCMD_CSC_LEAGUE_BUILDINGLEVELUP }, &Screen::close);
//
//    What the player has written, such as a letter, stays.
//
// 5. Each screen's `refresh` is called, to show the managers' state.
//
// A hub (Hub.h) recreates its panel by itself.
//
// The server may have carried out a request, and only its reply was lost. So before its next reply, it resends what it
// sends at a login, and last the guide's progress. Code that would take this for news can check `isResyncing`. Some
// of these messages only contain changes, so they don't say what is gone. Unless the server has resent only a part, the
// managers find that out:
//
// 6. Entries that weren't resent are dropped:
//
//        static ResyncedKeys told;
//        told.hear(list.pets, &PetGrid::grid_id); // in the list's handler
//        onResynced([] { PetManager::Instance()->dropMissing(); }); // erases the pets that `told.lacks(pet.grid_id)`
//
// 7. Each screen's `refresh` is called once more.
//
// If the server resends nothing, nothing changes. What it sends after its first reply counts as news.
inline constexpr ServerCommand kBackInGame { 65001 }; // no server sends it

void onAnswersLost(std::function<void()> takeBack, std::source_location line = std::source_location::current());
void requestOnOpen(
    SceneOwnerBase& screen, const UiAction<>& question, std::source_location line = std::source_location::current());
void assumeDoneOnReconnect(SceneOwnerBase& screen, std::initializer_list<int> requests, const UiAction<>& asIfDone,
    std::source_location line = std::source_location::current());

bool isResyncing();
void onResynced(std::function<void()> dropMissing, std::source_location line = std::source_location::current());

// The entries of a list that messages have contained since the player reconnected.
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
    bool lacks(int64_t key) const; // always false if there was no message

private:
    bool begin();

    std::set<int64_t> m_keys;
    int m_return = 0; // the number of the reconnection that `m_keys` belongs to
};

// For the code that makes the connection
void loseAnswers(); // called before reconnecting
void reopenScreens(); // called after reconnecting
void answerCame(); // called for each reply; the first one ends the resending
void allIsTold(); // called when the server resends everything, not only changes
void showMissed(); // called when everything has been resent
void refreshScreens(); // refreshes all open screens

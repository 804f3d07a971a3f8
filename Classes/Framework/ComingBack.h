#pragma once

#include "Framework/SceneOwner.h"

#include <cstdint>
#include <functional>
#include <set>

// When the line breaks and the player connects again, the session goes on, but what was asked and not answered yet
// never will be. All that is on stage then becomes as if it had just been opened:
//
// 1. What was changed ahead of an answer goes back. Its manager says how, next to where it takes that answer:
//
//        onReply(&BattleArrayManager::parseChangeResult);
//        onAnswersLost([] { BattleArrayManager::Instance()->dropEdits(); });
//
// 2. All listeners hear kBackInGame. That is for what else waits, such as a button that is off until the answer:
//
//        listen({ kBackInGame }, [this] { setBusy(false); });
//
// 3. What a screen asks as it opens is asked again. It says so once, in `init` or `onEnter`:
//
//        askAsOpened(*this, [] { DataPacketFactory::SendFriendList(); });
//
// 4. What the success of a deed closes or empties is closed or emptied for whoever had asked for that deed. It may have
//    been done, and the same tap would pay again. If it wasn't, that costs him another tap. The screen names the
//    requests:
//
//        onMaybeDone(*this, { ZQCMD_CSC_LEAGUE_BUILDINGLEVELUP }, &Screen::close);
//
//    What he has written stays, such as a letter.
//
// 5. Each screen shows the managers' state: its `refresh` is called.
//
// A hub makes its panel anew, which needs no word about it.
//
// The server may have done what it was asked, and only its answer was lost. So before it answers anything else, it
// tells anew what it tells at a login, and at last where the guide stands. `isBeingToldAnew` says so to whoever would
// take it for news. Some of its messages only bring what changes, so nothing in them tells what is gone. Their managers
// do, unless only some of it was told:
//
// 6. What wasn't told is dropped:
//
//        static ToldAnew told;
//        told.hear(list.pets, &PetGrid::grid_id); // where the list is taken
//        onToldAnew([] { PetManager::Instance()->dropGone(); }); // erases those of which `told.lacks(pet.grid_id)`
//
// 7. Each screen shows the managers' state once more.
//
// A server that tells nothing anew changes nothing. What it tells only after its first answer passes for news.
inline constexpr ServerCommand kBackInGame { 65001 }; // nobody sends it

void onAnswersLost(std::function<void()> takeBack, std::source_location line = std::source_location::current());
void askAsOpened(
    SceneOwnerBase& screen, const Deed<>& question, std::source_location line = std::source_location::current());
void onMaybeDone(SceneOwnerBase& screen, std::initializer_list<int> requests, const Deed<>& asIfDone,
    std::source_location line = std::source_location::current());

bool isBeingToldAnew();
void onToldAnew(std::function<void()> dropGone, std::source_location line = std::source_location::current());

// What the messages about a list have named since the player came back.
class ToldAnew {
public:
    template <class List, class KeyOf>
    void hear(const List& list, KeyOf keyOf)
    {
        if (!begin())
            return;
        for (auto& record : list)
            m_keys.insert(int64_t(std::invoke(keyOf, record)));
    }
    bool lacks(int64_t key) const; // never, if there was no message

private:
    bool begin();

    std::set<int64_t> m_keys;
    int m_return = 0; // the player's last but for those that told nothing
};

// For whoever makes the connection
void loseAnswers(); // before it's made anew
void reopenScreens(); // it stands, and the game is back in
void answerCame(); // the first one ends what is told anew, if anything was
void allIsTold(); // not only what he has missed
void showMissed(); // all is told
void refreshScreens(); // all that are open

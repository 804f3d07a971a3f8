#pragma once

#include "Framework/SceneOwner.h"

#include <functional>

// When the line breaks and the player connects again, the session goes on, but the server tells nothing anew, and what
// was asked and not answered yet never will be. All that is on stage then becomes as if it had just been opened:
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
// 4. Each screen shows the managers' state: its `refresh` is called.
//
// A hub makes its panel anew, which needs no word about it.
inline constexpr ServerCommand kBackInGame { 65001 }; // nobody sends it

void onAnswersLost(std::function<void()> takeBack, std::source_location line = std::source_location::current());
void askAsOpened(
    SceneOwnerBase& screen, const Deed<>& question, std::source_location line = std::source_location::current());

// For whoever makes the connection
void loseAnswers(); // before it's made anew
void reopenScreens(); // it stands, and the game is back in

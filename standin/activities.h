#pragma once

#include "network/protocol/ActivityRecords.h"
#include "standin/rules.h"

// Counts how often each player has done each adventure and activity today. Command 205 sends the counts and the daily
// limits to the client.
namespace standin {

// Returns how often the player has done an activity today, and how often they may do it. `activity` is an id from the
// activity table. The daily limits are listed at the top of activities.cpp.
const CProto::stActivityData& countsOf(Player& player, int activity);
// Like countsOf(), but the caller can change the counts. They're sent to the client after the current request.
CProto::stActivityData& editCounts(Player& player, int activity);
bool useAttempt(Player& player, int activity); // false: no attempt is left today

// Returns a reward whose kind is given as a number. Most activities' messages use these numbers.
Amount amountOfIcon(int kind, int id, int count);

bool isRunning(Player& player, int activity); // tests choose the running events with the order "events Honey Exchange"

}

#pragma once

#include "network/protocol/ActivityRecords.h"
#include "standin/rules.h"

// Counts how often each player may still do each adventure and activity today. Command 205 sends the counts to the
// client.
namespace standin {

// Returns today's attempts at an activity, given its id in the activity table. The daily allowances are listed at the
// top of activities.cpp.
const CProto::stActivityData& countsOf(Player& player, int activity);
// Returns today's attempts for changes. The client is sent the changed counts after the current request.
CProto::stActivityData& editCounts(Player& player, int activity);
bool useAttempt(Player& player, int activity); // false: no attempt is left today

// Returns a reward whose kind is given as a number. Most activities' messages use these numbers.
Amount amountOfIcon(int kind, int id, int count);

bool isRunning(Player& player, int activity); // tests choose the running events with the order "events Honey Exchange"

}

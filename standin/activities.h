#pragma once

#include "network/protocol/ActivityRecords.h"
#include "standin/rules.h"

// What adventures and activities share: how often each may be done in a day (command 205).
namespace standin {

// The day's attempts, by the id in the activity table. The daily allowances are listed at the top of activities.cpp.
const CProto::stActivityData& countsOf(Player& player, int activity);
CProto::stActivityData& editCounts(Player& player, int activity); // the changes are pushed
bool useAttempt(Player& player, int activity); // false: none is left today

Amount amountOfIcon(int kind, int id, int count); // `kind` is an icon's number, as in most activities

bool isRunning(Player& player, int activity); // the order "events Honey Exchange" sets which are

}

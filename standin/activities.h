#pragma once

#include "network/protocol/ActivityRecords.h"
#include "standin/rules.h"

// What adventures and activities share: how often each may be done in a day (command 205).
namespace standin {

// By the id of the activity table. A day's allowances are rows at the head of activities.cpp.
const CProto::stActivityData& countsOf(Player& player, int activity);
CProto::stActivityData& editCounts(Player& player, int activity); // the player is told
bool useAttempt(Player& player, int activity); // false: none is left today

Amount amountOfIcon(int kind, int id, int count); // by the kinds of icons, as most activities number things

bool isRunning(Player& player, int activity); // "events Honey Exchange" says which are

}

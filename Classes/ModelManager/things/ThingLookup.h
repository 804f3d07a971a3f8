#pragma once

#include "ModelManager/things/ContentKinds.h"

// Converts types and ids from tables and messages to a Thing. Each table or message has its own numbers for types, so
// there's a function for each. If the type is unknown, the result's kind is kIconNothing.
//
// Some tables and messages use the values of _eIconTypeIndex and need no conversion: activities, the limited store,
// prizes of the world boss, and the costs and returns of a pet's rebirth.
namespace ThingLookup {

// For rewards of battles and divinations. `type` is a CProto::eRewardType.
Thing drop(int type, int id);
// For awards of stages, from stage::award_ex_info. For a chest, the result's kind is kIconNothing.
Thing stageAward(int type, int id);
// For rewards from the reward table, from reward notices and from gift bags. `type` is a RewardKind.
Thing reward(int type, int id);
// For rewards from items that the player uses several at a time, and for gifts for VIP levels.
Thing usedUp(int type, int id);
Thing mail(int type, int id);
Thing exchange(int type, int id); // for rewards of appraisals, and for goods that cost tickets of the tower
Thing scoreOffer(int type, int id); // for goods that cost arena prestige or appraisal points
Thing mysticOffer(int type, int id);
Thing towerChest(int type, int id);
Thing recall(int type, int id); // for the rewards for inviting friends back

}

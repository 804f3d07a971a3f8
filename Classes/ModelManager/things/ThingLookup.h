#pragma once

#include "ModelManager/things/ContentKinds.h"

// Tables and messages each have their own numbers for the kinds of things. These functions make a Thing of a type and
// an id. Its kind is kIconNothing if the type is unknown there. Activities, the limited store, the world boss's prizes,
// and what pets cost and give back at their rebirth use the kinds of icons directly.
namespace ThingLookup {

Thing drop(int type, int id); // CProto::eRewardType: what battles and divinations give
Thing stageAward(int type, int id); // stage::award_ex_info; a chest isn't shown
Thing reward(int type, int id); // RewardKind: the reward table, its notices and gift bags
Thing usedUp(int type, int id); // what items that are used in a batch give, and the gifts of VIP levels
Thing mail(int type, int id);
Thing exchange(int type, int id); // what appraisals and the tower's points bring
Thing scoreOffer(int type, int id); // what the arena's prestige and the score of appraisals buy
Thing mysticOffer(int type, int id);
Thing towerChest(int type, int id);
Thing recall(int type, int id); // the bonus for bringing a friend back

}

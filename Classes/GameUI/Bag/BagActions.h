#pragma once

#include "ModelManager/formation/FormationSeat.h"

// What the player can do with something in the bag. Items and equipment are given by the id of their bag slot (gridId),
// skills by their index. If the thing no longer exists, nothing happens. If the action isn't possible, a tip says why.
namespace BagActions {

inline constexpr int kBatch = 10; // how many items useBatch uses at once

// These functions open the screens that improve a piece of equipment or a skill. If `leaving` isn't 0, they first close
// the popup with that id.
void strengthen(int gridId, unsigned leaving = 0);
void refine(int gridId, unsigned leaving = 0);
void upgradeSkill(int skillIndex);

// These functions equip a general in the formation.
void wear(int gridId, FormationSeat seat);
void wearSkill(int skillIndex, FormationSeat seat);

void use(int gridId); // if fragments are missing, asks whether to use spar crystals in their place
void useBatch(int gridId);

}

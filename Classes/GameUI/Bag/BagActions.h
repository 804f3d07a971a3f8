#pragma once

// The player's actions on a thing in the bag, given by its grid or by a skill's index. If it's gone, nothing happens.
// If an action isn't possible, a tip says why.
namespace BagActions {

inline constexpr int kBatch = 10; // items that are used at once

// These two close the popup `leaving` before they open their own.
void strengthen(int gridId, unsigned leaving = 0);
void refine(int gridId, unsigned leaving = 0);
void upgradeSkill(int skillIndex);

// Equips the piece in the formation's place that is being changed.
void wear(int gridId);
void wearSkill(int skillIndex);

void use(int gridId); // missing fragments are replaced by spar, if the player agrees
void useBatch(int gridId);

}

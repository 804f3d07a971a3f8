#pragma once

// What the player does with a thing of the bag, by its grid or by a skill's index. Nothing happens when it's gone, and
// a tip tells why something can't be done.
namespace BagDeeds {

inline constexpr int kBatch = 10; // items that are used at once

// These two close the popup that is named before they open their own.
void strengthen(int gridId, unsigned leaving = 0);
void refine(int gridId, unsigned leaving = 0);
void upgradeSkill(int skillIndex);

// In the place of the formation that is being changed
void wear(int gridId);
void wearSkill(int skillIndex);

void use(int gridId); // too few fragments are made up for with spar, if the player agrees
void useBatch(int gridId);

}

#pragma once

// The kind of cell that the player tapped to open an item's popup. The values 0 to 3 are a general's four equipment
// slots.
enum BAGCELL_TYPE : int {
    kNoCell = -1,
    kBornSkillCell = 4, // the general's own skill
    kAssistSkillCell = 5,
    kWornSkillCell = 6,
    kPetDefaultSkillCell = 7,
    kPetSkillCell = 8,
};

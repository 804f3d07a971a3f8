#pragma once

// The cell that the player tapped to open the popup about a thing. 0 to 3 are a general's four pieces of equipment.
enum BAGCELL_TYPE : int {
    kNoCell = -1,
    kBornSkillCell = 4, // the general's own skill
    kAssistSkillCell = 5,
    kWornSkillCell = 6,
    kPetDefaultSkillCell = 7,
    kPetSkillCell = 8,
};

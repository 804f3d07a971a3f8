#pragma once

// The two roles of generals in a column.
enum FormationRole { kFightingGeneral = 0, kAssistGeneral = 1 };

// One general's place in the formation.
struct FormationSeat {
    int column = -1; // negative if there's none
    int role = kFightingGeneral; // a FormationRole; -1 while the player swaps whole columns

    bool operator==(const FormationSeat&) const = default;
};

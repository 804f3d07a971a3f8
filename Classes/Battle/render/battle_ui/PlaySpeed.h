#pragma once

// The play speed of battles: the player's setting, which is the time scale during a battle. `level` is the player's, as
// the battle counts it.
namespace PlaySpeed {

inline constexpr float kSingle = 1.2f, kDouble = 2, kTriple = 3;

float atStart(int level); // the stored speed, unless the player hasn't unlocked it
float next(float speed, int level); // the speed that the button switches to; a tip says what is still locked
const char* caption(float speed);

}

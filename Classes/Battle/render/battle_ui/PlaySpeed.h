#pragma once

// How fast battles play: a setting of the player's, which is the time scale while one plays. Levels are the player's,
// as the battle counts them.
namespace PlaySpeed {

inline constexpr float kSingle = 1.2f, kDouble = 2, kTriple = 3;

float atStart(int level); // the stored one, unless the player may not have it
float next(float speed, int level); // what the button leads to; a tip says what is still closed
const char* caption(float speed);

}

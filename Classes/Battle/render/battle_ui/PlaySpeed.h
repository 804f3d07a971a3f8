#pragma once

// The speed at which battles are played, which the player chooses. It's the engine's time scale during a battle.
// `level` is the player's level, from BattleMovie::getCharacterLevelForBattle.
namespace PlaySpeed {

inline constexpr float kSingle = 1.2f, kDouble = 2, kTriple = 3;

float atStart(int level); // the speed that the player chose last, or kSingle if that speed is locked
float next(float speed, int level); // the speed after a tap on the button; shows a tip if that speed is still locked
const char* caption(float speed);

}

#pragma once

namespace engine {
class Scene;
}

// For benchmarks that draw. All of them share one offscreen surface of 640 x 960 pixels.
engine::Scene* newStage(); // returns a running scene without any nodes
void drawFrame(); // advances the game by 1/30 s, and returns when the frame is drawn
void launchOnStage(); // starts the whole game, unless it's already running; the player has level 40
void logInOnStage(); // logs in as a player who has played for weeks; all later cases run with this login
// Carries out steps such as "goto Home; tap btn_youli", with stand-in servers. Throws std::runtime_error if a step
// fails.
void play(const char* steps);

#pragma once

namespace engine {
class Scene;
}

// For cases that draw: one offscreen surface of 640 x 960 pixels for the whole run.
engine::Scene* newStage(); // a running scene with nothing on it
void drawFrame(); // advances by 1/30 s and returns when the frame is finished
void launchOnStage(); // starts the whole game with a player of level 40, unless it runs already
void logInOnStage(); // logs in, once, as a player of many weeks; cases without a login come first
void play(const char* steps); // plays steps of a walk on stand-in servers; throws std::runtime_error when one fails

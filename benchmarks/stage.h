#pragma once

namespace engine {
class Scene;
}

// For cases that draw: one offscreen surface of 640 x 960 pixels for the whole run.
engine::Scene* newStage(); // a running scene with nothing on it
void drawFrame(); // a thirtieth of a second later, until its last pixel is there
void launchOnStage(); // the whole game, once, with a player of level 40
void logInOnStage(); // the same with servers, as somebody who has played for weeks; once, and nothing before it after
                     // that
void play(const char* steps); // of a walk, then; throws std::runtime_error where they fail

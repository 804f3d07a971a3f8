#pragma once

#include <string>

namespace engine {

// An open device wakes the phone many times a second, also for silence. While the game is in the background it's
// closed; then the music goes on where it was, or with what was asked for meanwhile. Effects fall silent.
namespace Sound {
void enterBackground();
void enterForeground();
}

// Without an audio device all calls are silent no-ops. Volumes are 0 to 1; at 0 it keeps playing. A piece that plays
// fades out before it makes way for the next one or for silence, for which nobody waits: `isPlaying` is about the next.
namespace Music {
void preload(const std::string& path);
void play(const std::string& path, bool loop); // always from the start
void stop(bool release = false);
void pause();
void resume();
bool isPlaying();
void setVolume(float volume);
float getVolume();
}

// At least 16 at once. What is played again within a frame, as when five fighters leap together, is the same play: five
// would be a bang.
namespace Effects {
void preload(const std::string& path);
void unload(const std::string& path);
void unloadAll();
int play(const std::string& path); // an id from 1 up, 0 when it can't play
void stop(int id);
void stopAll();
void setVolume(float volume);
float getVolume();
}

}

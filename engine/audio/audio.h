#pragma once

#include <string>

namespace engine {

// An open audio device wakes the phone many times a second, even in silence. So it's closed while the game is in the
// background. Effects are cut off; the music resumes afterwards, or starts with what was asked for meanwhile.
namespace Sound {
void enterBackground();
void enterForeground();
}

// Without an audio device all calls are silent no-ops. Volumes are 0 to 1; at 0 the sound keeps playing. The current
// piece fades out before the next one or silence, but no call waits for that: `isPlaying` is about the next piece.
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

// At least 16 at once. An effect that is played several times within a frame, as when five fighters leap together, is
// heard once: five would be a bang.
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

#pragma once

#include <string>

namespace engine {

// While the game is in the background, the audio device is closed, since it wakes the phone many times a second, even
// in silence. Effects are cut off. The music resumes afterwards, unless other music was requested meanwhile.
namespace Sound {
void enterBackground();
void enterForeground();
}

// Without an audio device, all calls do nothing. Volumes are 0 to 1; at 0 the music keeps playing silently. The current
// piece fades out before the next one begins, but no call waits for that. During the fade, `isPlaying` already refers
// to the next piece.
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

// Short sounds, of which at least 16 can play at once. An effect that is started several times in the same frame is
// played only once, or it would be too loud.
namespace Effects {
void preload(const std::string& path);
void unload(const std::string& path);
void unloadAll();
int play(const std::string& path); // returns an id above 0, or 0 if it can't play
void stop(int id);
void stopAll();
void setVolume(float volume);
float getVolume();
}

}

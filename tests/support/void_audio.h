#pragma once

#include <cstdlib>

// Gives a test program that includes this a silent audio device, chosen before any sound plays.
inline const int kVoidAudio = setenv("SDL_AUDIODRIVER", "dummy", 1);

#pragma once

#include <cstdlib>

// Including this file gives a test program a silent audio device. It's set before any sound plays.
inline const int kVoidAudio = setenv("SDL_AUDIODRIVER", "dummy", 1);

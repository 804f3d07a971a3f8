#pragma once

#include <cstdlib>

// A test program that includes this has a device that plays into the void, chosen before anything sounds.
inline const int kVoidAudio = setenv("SDL_AUDIODRIVER", "dummy", 1);

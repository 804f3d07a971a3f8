#pragma once

#include <cstdint>

// Whether a request spends money, energy, attempts or things, or destroys something.
bool costsSomething(uint16_t command);

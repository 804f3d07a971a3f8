#pragma once

#include <string>
#include <vector>

// Handles a call from the host application: `call` is the name of the host's method, and `texts` are its arguments. The
// host calls when the player has logged in or out, bought something or seen the opening video. Main thread only.
void handleHostCall(const std::string& call, const std::vector<std::string>& texts);

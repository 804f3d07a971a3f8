#pragma once

#include <string>
#include <vector>

// Handles a call of the host application, given the name and the arguments of the host's method. The host calls when
// the player has logged in or out, bought something or seen the opening video. Main thread only.
void handleHostCall(const std::string& call, const std::vector<std::string>& texts);

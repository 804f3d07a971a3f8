#pragma once

#include <string>
#include <vector>

// Handles the host application's calls, by the names of its own methods: the player has logged in or out, bought
// something, seen the opening video. Main thread; `texts` are the method's arguments.
void takeHostCall(const std::string& call, const std::vector<std::string>& texts);

#pragma once

#include <string>

// Returns a value from settings.json by its name, such as a server, a port or a web page. If it's missing, logs that
// and returns an empty string.
std::string gameSetting(const char* name);

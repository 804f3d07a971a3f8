#pragma once

#include <string>

// A setting of the deployment (a server, a port or a web page), by its name in settings.json. A missing one is empty
// and logged.
std::string gameSetting(const char* name);

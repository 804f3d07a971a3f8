#pragma once

#include <string>

// What a deployment decides: servers, ports and web pages, by their names in settings.json. A missing one is empty and
// logged.
std::string gameSetting(const char* name);

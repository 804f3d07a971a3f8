#pragma once

#include <rapidjson/document.h>
#include <string>

namespace engine {

// The files that people write: JSON text with comments. False when missing or broken; what is broken is logged with the
// line of the mistake.
bool readJson(const std::string& path, rapidjson::Document& json);

}

#pragma once

#include <rapidjson/document.h>
#include <span>
#include <string>

namespace engine {

// Reads JSON, which may have comments. Returns the file's size, or 0 when it's missing, broken or larger than
// kLargestJson. Mistakes are logged with their line.
inline constexpr size_t kLargestJson = 1 << 20;
size_t readJson(const std::string& name, rapidjson::Document& json);

// Null when the value is no object or has no such member.
const rapidjson::Value* jsonMember(const rapidjson::Value& object, const char* name);
std::string jsonText(const rapidjson::Value& object, const char* name); // empty when there is none
// Reads 7 or [1, 2.5, true], clamped to a float's range: infinity would soon become NaN. Returns how many numbers there
// were; 0 for anything else, and for more than fit.
size_t jsonNumbers(const rapidjson::Value& value, std::span<double> numbers);

}

#pragma once

#include <rapidjson/document.h>
#include <span>
#include <string>

namespace engine {

inline constexpr size_t kLargestJson = 1 << 20; // bytes

// Reads a JSON file, which may contain comments. Returns the file's size, or 0 if the file is missing, broken or larger
// than `kLargestJson`. Logs a mistake in the file with its line.
size_t readJson(const std::string& name, rapidjson::Document& json);

// Null when the value is no object or has no such member.
const rapidjson::Value* jsonMember(const rapidjson::Value& object, const char* name);
std::string jsonText(const rapidjson::Value& object, const char* name); // empty if there's no such text
// Reads a number, such as 7, or a list of numbers and booleans, such as [1, 2.5, true]. Returns how many it read, or 0
// if the value is of another kind or the list is too long. Values are clamped to a float's range, since infinity would
// soon become NaN.
size_t jsonNumbers(const rapidjson::Value& value, std::span<double> numbers);

}

#pragma once

#include <rapidjson/document.h>
#include <span>
#include <string>

namespace engine {

// The files that people write: JSON text with comments. Gives its bytes; none when it's missing or broken, which is
// logged with the line of the mistake, or has more than anybody writes.
inline constexpr size_t kLargestJson = 1 << 20;
size_t readJson(const std::string& name, rapidjson::Document& json);

// Null when the value is no object or has no such member.
const rapidjson::Value* jsonMember(const rapidjson::Value& object, const char* name);
std::string jsonText(const rapidjson::Value& object, const char* name); // empty when it's none
// The numbers of 7 or [1, 2.5, true], within what a float holds: an infinite one would soon be none at all. Gives how
// many there were; 0 for anything else, and for more than fit.
size_t jsonNumbers(const rapidjson::Value& value, std::span<double> numbers);

}

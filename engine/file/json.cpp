/*
 * Loads JSON files and reads single values out of them, treating a value of the wrong kind as
 * absent. The helpers keep no state. What `jsonMember` returns points into the caller's document,
 * so it lasts only as long as that stays unchanged.
 */
#include "engine/file/json.h"

#include "engine/base/log.h"
#include "engine/file/files.h"

#include <algorithm>
#include <cfloat>
#include <rapidjson/error/en.h>

namespace engine {

size_t readJson(const std::string& name, rapidjson::Document& json)
{
    std::string text;
    bool isWhole = Files::load(name, [&](auto& path) {
        // A missing file becomes empty text, which the parser rejects, so a success never has size
        // 0.
        text = Files::readFile(path).value_or("");
        if (text.size() > kLargestJson) {
            logError("%s is too large", path);
            return false;
        }
        // Iterative: deep nesting in a damaged file mustn't overflow the stack.
        json.Parse<rapidjson::kParseCommentsFlag | rapidjson::kParseIterativeFlag>(text.data(), text.size());
        if (!json.HasParseError())
            return true;
        auto end = text.begin() + ptrdiff_t(std::min(json.GetErrorOffset(), text.size()));
        logError("%s:%d: %s", path, std::count(text.begin(), end, '\n') + 1,
            rapidjson::GetParseError_En(json.GetParseError()));
        return false;
    });
    return isWhole ? text.size() : 0;
}

const rapidjson::Value* jsonMember(const rapidjson::Value& object, const char* name)
{
    if (!object.IsObject())
        return nullptr;
    auto member = object.FindMember(name);
    return member == object.MemberEnd() ? nullptr : &member->value;
}

std::string jsonText(const rapidjson::Value& object, const char* name)
{
    auto* text = jsonMember(object, name);
    return text && text->IsString() ? std::string(text->GetString(), text->GetStringLength()) : std::string();
}

size_t jsonNumbers(const rapidjson::Value& value, std::span<double> numbers)
{
    size_t count = 0;
    auto add = [&](const rapidjson::Value& item) {
        // With room for three numbers, a fourth item makes the whole call return 0, though the
        // first three slots are already overwritten.
        if (count == numbers.size() || !(item.IsNumber() || item.IsBool()))
            return false;
        numbers[count++] = item.IsBool() ? item.GetBool() : std::clamp<double>(item.GetDouble(), -FLT_MAX, FLT_MAX);
        return true;
    };
    if (!value.IsArray())
        return add(value) ? count : 0;
    for (auto& item : value.GetArray())
        if (!add(item))
            return 0;
    return count;
}

}

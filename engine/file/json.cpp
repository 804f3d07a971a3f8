#include "engine/file/json.h"

#include "engine/base/log.h"
#include "engine/file/files.h"

#include <algorithm>
#include <rapidjson/error/en.h>

namespace engine {

bool readJson(const std::string& path, rapidjson::Document& json)
{
    auto text = Files::readFile(path);
    if (!text)
        return false;
    // Iterative: nesting in a damaged file must not cost the stack.
    json.Parse<rapidjson::kParseCommentsFlag | rapidjson::kParseIterativeFlag>(text->data(), text->size());
    if (!json.HasParseError())
        return true;
    auto end = text->begin() + ptrdiff_t(std::min(json.GetErrorOffset(), text->size()));
    logError(
        "%s:%d: %s", path, std::count(text->begin(), end, '\n') + 1, rapidjson::GetParseError_En(json.GetParseError()));
    return false;
}

}

#include "Base/GameSettings.h"

#include "engine/base/log.h"
#include "engine/file/json.h"

std::string gameSetting(const char* name)
{
    rapidjson::Document settings;
    auto value = engine::readJson("settings.json", settings) ? engine::jsonText(settings, name) : std::string();
    if (value.empty())
        engine::logOnce("settings.json doesn't say %s", name);
    return value;
}

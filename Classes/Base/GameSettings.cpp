#include "Base/GameSettings.h"

#include "engine/base/log.h"
#include "engine/file/files.h"
#include "engine/file/json.h"

std::string gameSetting(const char* name)
{
    // Never reads a downloaded file, only the one in the bundle, because the settings decide which server receives the
    // player's login.
    const auto page = engine::Files::bundledPath("settings.json");
    rapidjson::Document settings;
    auto value = engine::readJson(page, settings) ? engine::jsonText(settings, name) : std::string();
    if (value.empty())
        engine::logOnce("settings.json has no \"%s\"", name);
    return value;
}

/*
 * Keeps the settings in a map that mirrors one JSON file. The first get or set reads the file,
 * later ones work in memory, and `flush` writes the whole map back if something changed. One mutex
 * guards all of this, also during file access.
 */
#include "engine/file/files.h"
#include "engine/file/json.h"

#include <cmath>
#include <map>
#include <mutex>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>
#include <variant>

namespace engine {

namespace {

const char* const kFile = "switches.json";

struct Store {
    std::mutex mutex;
    std::map<std::string, std::variant<bool, float>> values;
    bool loaded = false;
    bool changed = false;

    void load()
    {
        if (loaded)
            return;
        // Set before reading, so that a missing or damaged file isn't read again on each access.
        loaded = true;
        rapidjson::Document json;
        if (!readJson(Files::getWritablePath() + kFile, json) || !json.IsObject())
            return;
        for (auto& [key, value] : json.GetObject()) {
            std::string name(key.GetString(), key.GetStringLength());
            if (value.IsBool())
                values[name] = value.GetBool();
            else if (value.IsNumber())
                values[name] = value.GetFloat();
        }
    }

    template <class T>
    T get(const std::string& key, T byDefault)
    {
        std::lock_guard lock(mutex);
        load();
        auto found = values.find(key);
        // A value of the other type counts as missing: `getFloat` on a key that holds true returns
        // the default.
        auto* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
        return value ? *value : byDefault;
    }

    template <class T>
    void set(const std::string& key, T value)
    {
        std::lock_guard lock(mutex);
        load();
        // An existing entry keeps its old value here, so the next line can compare: 0.5 over 0.5
        // needs no write, but a bool replaced by a float does.
        auto [place, isNew] = values.try_emplace(key, value);
        changed = changed || isNew || place->second != std::variant<bool, float>(value);
        place->second = value;
    }
};

Store& store()
{
    static auto* settings = new Store;
    return *settings;
}

}

bool Settings::getBool(const std::string& key, bool byDefault)
{
    return store().get(key, byDefault);
}

void Settings::setBool(const std::string& key, bool value)
{
    store().set(key, value);
}

float Settings::getFloat(const std::string& key, float byDefault)
{
    return store().get(key, byDefault);
}

void Settings::setFloat(const std::string& key, float value)
{
    if (std::isfinite(value)) // JSON can't store infinity or NaN
        store().set(key, value);
}

void Settings::flush()
{
    auto& settings = store();
    std::lock_guard lock(settings.mutex);
    // Only `set` raises this flag, and it loads first, so an unread file isn't overwritten.
    if (!settings.changed)
        return;
    rapidjson::StringBuffer text;
    rapidjson::Writer writer(text);
    writer.StartObject();
    for (auto& [key, value] : settings.values) {
        writer.Key(key.data(), rapidjson::SizeType(key.size()));
        if (auto* flag = std::get_if<bool>(&value))
            writer.Bool(*flag);
        else
            writer.Double(std::get<float>(value));
    }
    writer.EndObject();
    // After a failed write the flag stays set, so the next `flush` tries again.
    settings.changed = !Files::writeFile(Files::getWritablePath() + kFile, { text.GetString(), text.GetSize() });
}

void Settings::reload()
{
    auto& settings = store();
    std::lock_guard lock(settings.mutex);
    // Drops unflushed changes too; the next get or set reads the file.
    settings.values.clear();
    settings.loaded = settings.changed = false;
}

}

// Files that the client reads as people write them: scene files, sheets, stories, settings, and art, which comes
// before whatever the lists would draw under the same name.
#include "tools/packer/rows.h"

#include <rapidjson/document.h>
#include <rapidjson/error/en.h>
#include <rapidjson/reader.h>

#include <algorithm>

namespace pack {

namespace fs = std::filesystem;

namespace {

constexpr unsigned kJson = rapidjson::kParseCommentsFlag | rapidjson::kParseFullPrecisionFlag;

int lineAt(const std::string& text, size_t offset)
{
    return 1 + int(std::count(text.begin(), text.begin() + std::min(offset, text.size()), '\n'));
}

// The texts of a JSON file that name something else, with their lines.
class References : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, References> {
public:
    struct Use {
        std::vector<std::string> keys; // the way down to it
        std::string value;
        size_t offset;
    };

    References(const std::string& name, const std::string& text)
        : m_stream(text.c_str())
    {
        rapidjson::Reader reader;
        if (auto result = reader.Parse<kJson>(m_stream, *this); result.IsError())
            throw Mistake({ name, lineAt(text, result.Offset()) }, rapidjson::GetParseError_En(result.Code()));
    }

    bool StartObject() { return open(); }
    bool EndObject(rapidjson::SizeType) { return close(); }
    bool StartArray() { return open(); }
    bool EndArray(rapidjson::SizeType) { return close(); }
    bool Key(const char* key, rapidjson::SizeType length, bool)
    {
        m_keys.back().assign(key, length);
        keys.push_back({ m_keys, m_keys.back(), m_stream.Tell() });
        return true;
    }
    bool String(const char* text, rapidjson::SizeType length, bool)
    {
        texts.push_back({ m_keys, { text, length }, m_stream.Tell() });
        return true;
    }

    std::vector<Use> keys, texts;

private:
    bool open()
    {
        m_keys.emplace_back();
        return true;
    }
    bool close()
    {
        m_keys.pop_back();
        return true;
    }
    rapidjson::StringStream m_stream;
    std::vector<std::string> m_keys;
};

// Whether the client finds the file: as it's named, below publish/, and below the folder of the file naming it.
bool found(const Plan& plan, const std::string& name, const std::string& from)
{
    auto beside = (fs::path(from).parent_path() / name).lexically_normal().generic_string();
    return plan.has(name) || plan.has("publish/" + name) || plan.has(beside);
}

bool isFrame(const Plan& plan, const std::string& name, const std::string& from)
{
    if (name.find('#') != std::string::npos)
        return plan.hasFrame(name) || plan.hasFrame("publish/" + name);
    return plan.hasFrameNamed(name) || found(plan, name, from);
}

void checkScene(Plan& plan, const std::string& name, const std::string& output, const std::string& text)
{
    References scene(name, text);
    std::set<std::string> nodes, timelines;
    for (auto& use : scene.texts)
        if (use.keys.back() == "name")
            nodes.insert(use.value);
    for (auto& use : scene.keys)
        if (use.keys.size() == 2 && use.keys[0] == "timelines")
            timelines.insert(use.value);

    auto wrong = [&](const References::Use& use, const std::string& what) {
        plan.mistake(Mistake({ name, lineAt(text, use.offset) }, what + " '" + use.value + "'").what());
    };
    for (auto& use : scene.keys)
        if (use.keys.size() == 4 && use.keys[0] == "timelines" && use.keys[2] == "tracks" && !nodes.contains(use.value))
            wrong(use, "no node is named");
    for (auto& use : scene.texts) {
        auto& key = use.keys.back();
        if (key == "string" || key.starts_with("title|") || use.value.empty())
            continue;
        if (key == "file" || key == "container") {
            if (!found(plan, use.value, output) && !found(plan, use.value + ".ccbi", output))
                wrong(use, "no scene file");
        } else if (use.value.ends_with(".png")) {
            if (!isFrame(plan, use.value, output))
                wrong(use, "no picture");
        } else if (use.value.ends_with(".fnt") || use.value.ends_with(".ccbi") || use.value.ends_with(".ptx")) {
            if (!found(plan, use.value, output))
                wrong(use, "no file");
        } else if ((key == "next" && use.keys[0] == "timelines") || (key == "autoPlay" && use.keys.size() == 1)) {
            if (!timelines.contains(use.value))
                wrong(use, "no timeline is named");
        }
    }
}

void planSheet(Plan& plan, const std::string& name, const std::string& output, const std::string& text)
{
    References references(name, text); // finds mistakes with their lines
    for (auto& use : references.keys)
        if (use.keys.size() == 2 && use.keys[0] == "frames")
            plan.addFrame(output, use.value);
    if (std::none_of(references.texts.begin(), references.texts.end(),
            [](auto& use) { return use.keys.size() == 1 && use.keys[0] == "texture"; }))
        throw Mistake({ name, 1 }, "a sheet needs its \"texture\"");
}

template <class F>
void eachFile(const Plan& plan, F&& use)
{
    for (auto* room : { "publish", "particles", "sound", "story" })
        for (auto& folder : plan.sources.rooms(room))
            for (auto& entry : fs::recursive_directory_iterator(folder))
                if (entry.is_regular_file() && entry.path().filename().string()[0] != '.')
                    use(entry.path(), entry.path().lexically_relative(folder.parent_path()).generic_string());
}

}

void planFiles(Plan& plan)
{
    eachFile(plan, [&](const fs::path& path, const std::string& output) {
        if (output.find('#') != std::string::npos)
            return; // art for a sheet's frame: the sheet takes it
        if (output.starts_with("particles/") && path.extension() == ".json")
            return; // an effect is made of it
        plan.add({ { output }, stampOf(path), [path] { return std::vector { readFile(path) }; } });
        if (path.extension() == ".plist")
            plan.attempt([&] { planSheet(plan, nameOf(plan.sources, path), output, readFile(path)); });
    });
}

void planSettings(Plan& plan)
{
    auto path = plan.sources.folder / "settings.json";
    if (!exists(path))
        return;
    References(nameOf(plan.sources, path), readFile(path));
    plan.add({ { "settings.json" }, stampOf(path), [path] { return std::vector { readFile(path) }; } });
}

void checkScenes(Plan& plan)
{
    eachFile(plan, [&](const fs::path& path, const std::string& output) {
        if (path.extension() == ".ccbi")
            plan.attempt([&] { checkScene(plan, nameOf(plan.sources, path), output, readFile(path)); });
    });
}

}

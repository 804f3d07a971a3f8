// Replaces the names of styles in scene files by what the styles contain. Checks that everything that the scene files
// refer to exists.
#include "tools/packer/node_check.h"
#include "tools/packer/styles.h"

namespace pack {

namespace {

// Calls `use(name, value)` for this value and every value in it. The values in a list get the list's name.
template <class F>
void eachValue(const Json& json, const std::string& name, F&& use)
{
    use(name, json);
    for (size_t i = 0; i < json.items.size(); ++i)
        eachValue(json.items[i], json.kind == Json::Record ? json.names[i] : name, use);
}

class SceneCheck {
public:
    SceneCheck(Plan& plan, const std::string& output)
        : m_plan(plan)
        , m_folder(std::filesystem::path(output).parent_path())
    {
    }

    void files(const Json& scene) const
    {
        eachValue(scene, "", [this](const std::string& key, const Json& value) {
            auto& name = value.text;
            if (value.kind != Json::Text || name.empty() || key == "string" || key.starts_with("title|"))
                return;
            if (key == "file" || key == "container")
                need(isFile(name) || isFile(name + ".ccbi"), value, "no scene file", name);
            else if (name.ends_with(".png"))
                need(isPicture(name), value, "no picture", name);
            else if (name.ends_with(".fnt") || name.ends_with(".ccbi") || name.ends_with(".ptx"))
                need(isFile(name), value, "no file", name);
        });
    }

    void timelines(const Json& scene) const
    {
        std::set<std::string> nodes;
        eachValue(scene, "", [&](const std::string& key, const Json& value) {
            if (key == "name")
                nodes.insert(value.text);
        });
        const Json none;
        auto& all = scene.find("timelines") ? *scene.find("timelines") : none;
        auto needTimeline = [&](const Json* name) {
            if (name && !name->text.empty())
                need(all.find(name->text), *name, "no timeline is named", name->text);
        };
        needTimeline(scene.find("autoPlay"));
        for (auto& timeline : all.items) {
            needTimeline(timeline.find("next"));
            auto* tracks = timeline.find("tracks");
            for (size_t i = 0; tracks && i < tracks->names.size(); ++i)
                need(nodes.contains(tracks->names[i]), tracks->items[i], "no node is named", tracks->names[i]);
        }
    }

private:
    // Returns whether the client finds the file: by its whole name, below publish/, or relative to the file that refers
    // to it.
    bool isFile(const std::string& name) const
    {
        return m_plan.has(name) || m_plan.has("publish/" + name)
            || m_plan.has((m_folder / name).lexically_normal().generic_string());
    }
    bool isPicture(const std::string& name) const
    {
        if (name.find('#') != std::string::npos)
            return m_plan.hasFrame(name) || m_plan.hasFrame("publish/" + name);
        return m_plan.hasFrameNamed(name) || isFile(name);
    }
    void need(bool isThere, const Json& where, const std::string& otherwise, const std::string& name) const
    {
        if (!isThere)
            m_plan.mistake(Mistake(where.place, otherwise + " '" + name + "'").what());
    }

    Plan& m_plan;
    std::filesystem::path m_folder;
};

}

void planScenes(Plan& plan)
{
    Styles styles(plan);
    std::map<std::string, Json> scenes;
    eachFile(plan, [&](const std::filesystem::path& path, const std::string& output) {
        if (path.extension() != ".ccbi" || plan.has(output))
            return;
        // A scene file with a mistake is added to the plan with an empty text. If it weren't in the plan, every scene
        // that contains it would be reported, too.
        std::string text;
        plan.attempt([&] {
            auto scene = styles.expand(parseJson(nameOf(plan.sources, path), readFile(path)));
            text = writeJson(scene);
            scenes[output] = std::move(scene);
        });
        plan.add({ { output }, text, [text] { return std::vector { text }; } });
    });
    NodeCheck nodes(plan);
    for (auto& [output, scene] : scenes) {
        nodes.check(scene);
        SceneCheck check(plan, output);
        check.files(scene);
        check.timelines(scene);
    }
}

}

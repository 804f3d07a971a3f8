// Copies files that the client reads as they are: sheets, stories, settings and finished artwork. A finished picture
// takes precedence over one that the packer would draw with the same name.
#include "tools/packer/json.h"

namespace pack {

namespace fs = std::filesystem;

namespace {

void planCopy(Plan& plan, const fs::path& path, const std::string& output)
{
    plan.add({ { output }, stampOf(path), [path] { return std::vector { readFile(path) }; } });
}

void planSheet(Plan& plan, const fs::path& path, const std::string& output)
{
    auto sheet = parseJson(nameOf(plan.sources, path), readFile(path));
    if (auto* frames = sheet.find("frames"))
        for (auto& name : frames->names)
            plan.addFrame(output, name);
    if (!sheet.find("texture"))
        sheet.fail("a sheet needs its \"texture\"");
}

}

void eachFile(const Plan& plan, const std::function<void(const fs::path&, const std::string& output)>& use)
{
    for (auto* name : { "publish", "particles", "sound", "story" })
        for (auto& folder : plan.sources.subfolders(name))
            for (auto& entry : fs::recursive_directory_iterator(folder))
                if (entry.is_regular_file() && entry.path().filename().string()[0] != '.')
                    use(entry.path(), entry.path().lexically_relative(folder.parent_path()).generic_string());
}

void planFiles(Plan& plan)
{
    eachFile(plan, [&](const fs::path& path, const std::string& output) {
        if (output.find('#') != std::string::npos)
            return; // a picture that belongs on a sheet; pictures.cpp packs the sheets
        if (path.extension() == ".ccbi" || (output.starts_with("particles/") && path.extension() == ".json"))
            return; // scene files and effects are converted by other steps
        planCopy(plan, path, output);
        if (path.extension() == ".plist")
            plan.attempt([&] { planSheet(plan, path, output); });
    });
    // The fonts' licences must be included in every copy of their letters and symbols.
    if (auto path = plan.sources.folder / "licences.txt"; exists(path))
        planCopy(plan, path, "licences.txt");
}

void planSettings(Plan& plan)
{
    auto path = plan.sources.folder / "settings.json";
    if (!exists(path))
        return;
    parseJson(nameOf(plan.sources, path), readFile(path)); // only to report mistakes with their lines
    planCopy(plan, path, "settings.json");
}

}

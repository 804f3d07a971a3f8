/*
 * Turns the story texts into one binary script per story. planStories() splits all files into a
 * map of stories by number, then lets readStory() convert each story to steps, joinSpeeches()
 * adjust these and bytesOf() encode them. All files must be split before the first story is
 * converted, because a story may jump to one that stands in a later file.
 */
#include "tools/packer/stories.h"

#include "tools/packer/rows.h"
#include "tools/packer/script_writer.h"

#include <algorithm>
#include <sstream>

namespace pack {

namespace {

struct Story {
    Place place;
    std::vector<StoryLine> lines;
};

// Returns all generals and enemies by name. If a general and an enemy have the same name, returns only the general.
Cast castOf(const Plan& plan)
{
    Cast cast;
    if (!plan.has("proto_a_q/general.proto.dat"))
        return cast;
    for (auto& general : tableRecords(plan.sources, "general.generals"))
        cast.emplace(general["name"], Speaker { std::stoi(general["id"]), general["model_res"] });
    for (auto& enemy : tableRecords(plan.sources, "battle.battlenpcs"))
        cast.emplace(enemy["name"], Speaker { 0, enemy["model_res"] });
    return cast;
}

void splitIntoStories(const std::string& file, const std::string& text, std::map<int, Story>& stories)
{
    // Points into the map, whose entries don't move when others are added. It's null until the
    // file's first heading, so a story can't continue from one file into the next.
    Story* story = nullptr;
    std::istringstream stream(text);
    int number = 0;
    for (std::string written; std::getline(stream, written);) {
        ++number;
        auto start = written.find_first_not_of(" \t\r");
        if (start == written.npos || written[start] == '#')
            continue;
        // The indent counts characters, so a tab counts as much as a single space.
        StoryLine line { { file, number }, int(start),
            written.substr(start, written.find_last_not_of(" \t\r") + 1 - start) };
        if (!line.text.starts_with("==")) {
            if (!story)
                line.fail("a story begins with '== NUMBER Its title'");
            story->lines.push_back(line);
            continue;
        }
        // Stops at the first character after the number, so the title is ignored. A heading
        // without a number gives 0, which fails below.
        long id = std::strtol(line.text.c_str() + 2, nullptr, 10);
        if (id < 1 || id > INT16_MAX)
            line.fail("a story's number is 1 to 32767");
        auto [entry, isNew] = stories.try_emplace(int(id), Story { line.place, {} });
        story = &entry->second;
        if (!isNew)
            line.fail("story " + std::to_string(id) + " is already in " + story->place.file + ":"
                + std::to_string(story->place.line));
    }
}

}

void planStories(Plan& plan)
{
    // Sorted by path, because a directory is listed in no particular order. So it's always the
    // same one of two stories with the same number that is reported as the duplicate.
    std::set<std::filesystem::path> files;
    for (auto& folder : plan.sources.subfolders("stories"))
        for (auto& entry : std::filesystem::directory_iterator(folder))
            if (entry.path().extension() == ".txt")
                files.insert(entry.path());
    std::map<int, Story> stories;
    for (auto& file : files)
        plan.attempt([&] { splitIntoStories(nameOf(plan.sources, file), readFile(file), stories); });

    std::set<int> numbers;
    for (auto& [number, story] : stories)
        numbers.insert(number);
    auto cast = castOf(plan);
    for (auto& [number, story] : stories)
        plan.attempt([&] {
            auto steps = readStory(plan, cast, numbers, story.lines);
            if (steps.empty())
                throw Mistake(story.place, "nothing happens in this story");
            joinSpeeches(steps);
            auto bytes = bytesOf(number, std::move(steps));
            plan.add({ { "story/scene_" + std::to_string(number) + ".bin" }, bytes,
                [bytes] { return std::vector { bytes }; } });
        });
}

}

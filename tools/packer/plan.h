#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace pack {

struct Place {
    std::string file; // as people know it: "bundle/texts.txt"
    int line = 0;
};

// A mistake in the sources, with its place.
struct Mistake : std::runtime_error {
    Mistake(const Place& place, const std::string& text)
        : std::runtime_error(place.file + ":" + std::to_string(place.line) + ": " + text)
    {
    }
};

struct Sources {
    std::filesystem::path folder; // bundle/
    std::filesystem::path made; // generated sources in the same form, or empty; bundle/ comes first
    std::filesystem::path schemas; // holds Model/*.proto
    std::string textFont, iconFont; // files

    // The subfolders of this name in `folder` and `made`.
    std::vector<std::filesystem::path> rooms(const std::string& name) const;
};

struct Extent {
    int width = 0, height = 0; // pixels
};

// Files that are made together.
struct Job {
    std::vector<std::string> outputs; // names in the bundle: "publish/Common/UI/glow.png"
    std::string key; // when it changes, the files are made again
    std::function<std::vector<std::string>()> make; // the bytes of each; may throw a Mistake; runs on any thread
};

// All files of the bundle, and the pictures on its sheets.
class Plan {
public:
    explicit Plan(const Sources& from)
        : sources(from)
    {
    }
    const Sources& sources;

    // False if an earlier job makes one of these files: real art comes before the lists.
    bool add(Job job);
    void addFrame(const std::string& sheet, const std::string& name);
    bool has(const std::string& output) const { return m_outputs.contains(output); }
    bool hasFrame(const std::string& sheetAndName) const { return m_frames.contains(sheetAndName); }
    bool hasFrameNamed(const std::string& name) const { return m_frameNames.contains(name); }

    void setPictureSize(const std::string& output, Extent size) { m_sizes[output] = size; }
    Extent pictureSize(const std::string& output) const; // nothing for an unknown picture

    void mistake(const std::string& text); // any thread
    // Runs a step. If it throws, the mistake is recorded, and other steps can go on.
    template <class F>
    void attempt(F&& step)
    {
        try {
            step();
        } catch (const std::exception& error) {
            mistake(error.what());
        }
    }

    const std::vector<Job>& jobs() const { return m_jobs; }
    const std::vector<std::string>& mistakes() const { return m_mistakes; }

private:
    std::vector<Job> m_jobs;
    std::set<std::string> m_outputs, m_frames, m_frameNames;
    std::vector<std::string> m_mistakes; // in the order in which they were found, so that causes come first
    std::map<std::string, Extent> m_sizes;
    std::mutex m_mutex;
};

// What each kind of source adds to the plan.
void planFiles(Plan&); // sheets, stories, real art: copied
void planSettings(Plan&);
void planTexts(Plan&);
void planTables(Plan&);
void planFonts(Plan&);
void planSounds(Plan&);
void planPictures(Plan&);
void planParticles(Plan&); // after the pictures, whose sizes it needs
void planScenes(Plan&); // after everything that scenes can name
void planStories(Plan&); // also after everything that they can name
void planReferences(Plan&); // last: adds nothing, but checks what the tables name

// Calls `use` for each file that lies where the client looks for it, with its name in the bundle.
void eachFile(const Plan&, const std::function<void(const std::filesystem::path&, const std::string& output)>& use);
std::string readFile(const std::filesystem::path& path);
std::string nameOf(const Sources&, const std::filesystem::path& path); // "bundle/texts.txt"
// Lines made by tools/gamedata/ end with the place where they were written: " # by tools/gamedata/heroes.py:31".
// Removes that from the line and returns it; for other lines returns `place`.
Place writtenAt(std::string& line, const Place& place);
std::string stampOf(const std::filesystem::path& path); // changes with the file
// The types of the values that a text takes, in order: "%d of %s, 5%%" and "%2$s: %1$d" both take "ds". Nothing if only
// some of them are numbered, or if one is used as two types.
std::optional<std::string> valuesOf(const std::string& text);

}

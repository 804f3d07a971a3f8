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
    std::string file; // relative to the project, such as "bundle/texts.txt"
    int line = 0;
};

// A mistake in the sources. The message begins with file and line.
struct Mistake : std::runtime_error {
    Mistake(const Place& place, const std::string& text)
        : std::runtime_error(place.file + ":" + std::to_string(place.line) + ": " + text)
    {
    }
};

struct Sources {
    std::filesystem::path folder; // bundle/
    // A folder of generated sources, with the same subfolders as bundle/. May be empty. If both folders have a file of
    // the same name, the file in bundle/ is used.
    std::filesystem::path made;
    std::filesystem::path schemas; // contains Model/*.proto
    std::string textFont, iconFont; // paths of the font files

    // Returns the subfolders with this name in `folder` and `made`.
    std::vector<std::filesystem::path> subfolders(const std::string& name) const;
};

struct Extent {
    int width = 0, height = 0; // pixels
};

// Files of the bundle that are generated together.
struct Job {
    std::vector<std::string> outputs; // the files' names in the bundle, such as "publish/Common/UI/glow.png"
    std::string key; // if it changes, the files are generated again
    // Returns the contents of each file; may throw a Mistake; called on any thread.
    std::function<std::vector<std::string>()> make;
};

// Everything that the bundle will contain: its files, and the pictures on its sheets.
class Plan {
public:
    explicit Plan(const Sources& from)
        : sources(from)
    {
    }
    const Sources& sources;

    // Adds a job. Returns false if an earlier job already generates one of its files. Pictures from artists are added
    // first, so they take precedence over pictures that the packer would draw.
    bool add(Job job);
    void addFrame(const std::string& sheet, const std::string& name);
    bool has(const std::string& output) const { return m_outputs.contains(output); }
    bool hasFrame(const std::string& sheetAndName) const { return m_frames.contains(sheetAndName); }
    bool hasFrameNamed(const std::string& name) const { return m_frameNames.contains(name); }

    void setPictureSize(const std::string& output, Extent size) { m_sizes[output] = size; }
    Extent pictureSize(const std::string& output) const; // 0 x 0 if the picture is unknown

    void mistake(const std::string& text); // may be called from any thread
    // Runs a step. If it throws an exception, records the mistake, so that the remaining steps can still run.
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
    // In the order in which they were found, because a later mistake may only be the consequence of an earlier one.
    std::vector<std::string> m_mistakes;
    std::map<std::string, Extent> m_sizes;
    std::mutex m_mutex;
};

// Each function adds the files of one kind of source to the plan.
void planFiles(Plan&); // copies the files that need no conversion, such as finished pictures
void planSettings(Plan&);
void planTexts(Plan&);
void planTables(Plan&);
void planFonts(Plan&);
void planSounds(Plan&);
void planPictures(Plan&);
void planParticles(Plan&); // needs the sizes of the pictures, so planPictures() must run first
void planScenes(Plan&); // checks that the plan has the files that scenes use, so the functions above must run first
void planStories(Plan&); // checks that the plan has the files that stories use, so the functions above must run first
void planReferences(Plan&); // adds nothing; checks that the plan has the files that tables use, so it must run last

// Calls `use` for each file in the folders publish, particles, sound and story. `output` is the file's name in the
// bundle, such as "sound/click.ogg".
void eachFile(const Plan&, const std::function<void(const std::filesystem::path&, const std::string& output)>& use);
std::string readFile(const std::filesystem::path& path);
std::string nameOf(const Sources&, const std::filesystem::path& path); // returns "bundle/texts.txt", for example
// A generated line ends with a remark that names the script that wrote it: " # by tools/gamedata/heroes.py:31". Removes
// the remark from the line, and returns the script's name and line number. Returns `place` if there is no such remark.
Place writtenAt(std::string& line, const Place& place);
std::string stampOf(const std::filesystem::path& path); // a text that changes whenever the file changes
// Returns the types of the values that are filled into a text, in order: "ds" for "%d of %s, 5%%" and for "%2$s: %1$d".
// Returns nothing if only some of the values are numbered, or if one is used with two types.
std::optional<std::string> valuesOf(const std::string& text);

}

// Packs bundle/ into the files that the client reads. Only files whose sources have changed are packed again.
#include "tools/packer/plan.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdio>
#include <fstream>
#include <thread>

namespace fs = std::filesystem;

namespace pack {

// Each kind of source has one function, which is listed here.
static constexpr void (*kinds[])(Plan&) = { planFiles, planSettings, planTexts, planTables, planFonts, planSounds,
    planPictures, planParticles, planScenes, planStories, planReferences };

// Accepts a job only if no earlier job makes one of its outputs. The outputs are all checked
// before the first is inserted, so a refused job leaves the plan as it was, and the result tells
// the caller.
bool Plan::add(Job job)
{
    for (auto& output : job.outputs)
        if (m_outputs.contains(output))
            return false;
    m_outputs.insert(job.outputs.begin(), job.outputs.end());
    m_jobs.push_back(std::move(job));
    return true;
}

void Plan::addFrame(const std::string& sheet, const std::string& name)
{
    m_frames.insert(sheet + "#" + name);
    m_frameNames.insert(name);
}

void Plan::mistake(const std::string& text)
{
    // run() works on several jobs at the same time, so two threads may report mistakes together. A
    // text that's already in the list isn't added again.
    std::lock_guard lock(m_mutex);
    if (std::ranges::find(m_mistakes, text) == m_mistakes.end())
        m_mistakes.push_back(text);
}

namespace {

std::string hash(std::string_view text)
{
    // The result must be the same in each run, because it's compared with keys from the record on
    // disk. std::hash doesn't promise that.
    uint64_t value = 14695981039346656037u;
    for (unsigned char c : text)
        value = (value ^ c) * 1099511628211u;
    // Sixteen digits and the final zero. Zeros fill the front, so the key has no spaces, which the
    // format of the record relies on.
    char digits[17];
    std::snprintf(digits, sizeof digits, "%016llx", static_cast<unsigned long long>(value));
    return digits;
}

// Remembers the files that the previous run wrote, each with the key of the job that made it. If a job's key has
// changed, the job runs again.
class Record {
public:
    explicit Record(fs::path path)
        : m_path(std::move(path))
    {
        std::ifstream file(m_path);
        // The key ends at the first space and the rest of the line is the name, so names may
        // contain spaces. If there's no file yet, no key is known.
        for (std::string key, name; file >> key && std::getline(file >> std::ws, name);)
            m_keys[name] = key;
    }
    // One output that is missing or has another key is enough to run the whole job again.
    bool holds(const Job& job, const fs::path& folder) const
    {
        for (auto& output : job.outputs) {
            auto found = m_keys.find(output);
            if (found == m_keys.end() || found->second != job.key || !fs::exists(folder / output))
                return false;
        }
        return true;
    }
    void write() const
    {
        std::ofstream file(m_path);
        for (auto& [name, key] : m_keys)
            file << key << ' ' << name << '\n';
    }
    std::map<std::string, std::string>& keys() { return m_keys; }

private:
    fs::path m_path;
    std::map<std::string, std::string> m_keys; // for each written file, the key of the job that wrote it
};

void write(const fs::path& path, const std::string& bytes)
{
    fs::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::binary);
    file << bytes;
    // Flushing here reveals errors such as a full disk, which the destructor would hide.
    if (!file.flush())
        throw std::runtime_error(path.string() + ": can't be written");
}

int run(const Sources& sources, const fs::path& target, const std::string& self)
{
    auto start = std::chrono::steady_clock::now();
    Plan plan(sources);
    for (auto* kind : kinds)
        plan.attempt([&] { kind(plan); });

    // If the packer itself has changed, it may produce different files, so it packs everything again.
    auto packer = stampOf(self);
    Record record(target.string() + ".packed");
    std::vector<Job> changed;
    for (auto job : plan.jobs()) {
        job.key = hash(packer + "\n" + job.key);
        if (!record.holds(job, target))
            changed.push_back(std::move(job));
    }

    std::atomic<size_t> next = 0;
    // Not std::vector<bool>, because threads write neighbouring elements at the same time, and its
    // bits share bytes.
    std::vector<char> done(changed.size());
    auto work = [&] {
        for (size_t i; (i = next++) < changed.size();)
            plan.attempt([&] {
                auto bytes = changed[i].make();
                for (size_t n = 0; n < bytes.size(); ++n)
                    write(target / changed[i].outputs[n], bytes[n]);
                done[i] = true;
            });
    };
    {
        std::vector<std::jthread> workers;
        // This thread works too, so one fewer is started: 8 cores and 3 jobs give 2 extra threads.
        // The end of the block joins them before `done` is read.
        for (unsigned n = std::min<size_t>(std::thread::hardware_concurrency(), changed.size()); n > 1; --n)
            workers.emplace_back(work);
        work();
    }

    // A job that failed gets a word that no hash can equal, so it runs again next time, even if
    // its files exist.
    for (size_t i = 0; i < changed.size(); ++i)
        for (auto& output : changed[i].outputs)
            record.keys()[output] = done[i] ? changed[i].key : "failed";
    // Removes files that an earlier run wrote and that the plan no longer has. Files that aren't
    // in the record stay in the target folder.
    std::erase_if(record.keys(), [&](auto& entry) {
        if (plan.has(entry.first))
            return false;
        fs::remove(target / entry.first);
        return true;
    });
    record.write();

    for (auto& mistake : plan.mistakes())
        std::fprintf(stderr, "%s\n", mistake.c_str());
    std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
    std::printf("bundle: %zu of %zu packed in %.2f s\n", changed.size(), plan.jobs().size(), seconds.count());
    return plan.mistakes().empty() ? 0 : 1;
}

}
}

int main(int argc, char** argv)
{
    if (argc != 6 && argc != 7) {
        std::fprintf(stderr, "usage: packer SOURCES TARGET SCHEMAS TEXT_FONT ICON_FONT [MADE_SOURCES]\n");
        return 2;
    }
    try {
        fs::path made = argc == 7 ? argv[6] : "";
        return pack::run({ fs::path(argv[1]), made, fs::path(argv[3]), argv[4], argv[5] }, argv[2], "/proc/self/exe");
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}

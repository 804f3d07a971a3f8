#include "tests/paths.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sstream>

namespace fs = std::filesystem;

namespace {

std::string read(const fs::path& path)
{
    std::ifstream file(path);
    std::ostringstream text;
    text << file.rdbuf();
    return text.str();
}

}

// Makes each mistake in a copy of the files, in the line that contains `right`.
TEST(GameDataMaker, TellsAMistakeOnTheLineWhereItWasMade)
{
    const auto root = fs::temp_directory_path() / ("gamedata-" + std::to_string(getpid()));
    const auto makers = root / "tools/gamedata";
    fs::create_directories(root / "tools");
    fs::copy(sourcePath("tools/gamedata"), makers);
    for (auto* seen : { "bundle", "Classes", "standin" })
        fs::create_directory_symlink(sourcePath(seen), root / seen);

    struct {
        const char *file, *right, *wrong, *told;
    } const cases[] {
        { "heroes.py", "(45, \"Gus\", MAN,", "(45, \"Gus\" MAN,", "invalid syntax" },
        { "heroes.py", "(45, \"Gus\", MAN,", "(45, \"Gus\",", "a general has 13 values, not 12" },
        { "heroes.py", "(45, \"Gus\", MAN,", "(4430045, \"Gus\", MAN,", "a general's id is 1 to 9999, not 4430045" },
        { "skills.py", "\"tree\", \"Timber\",", "\"tree\" \"Timber\",",
            "skill() missing 1 required positional argument" },
        { "heroes.py", "THUNDER, \"guard\", 246", "THUNDER, \"gard\", 246", "there's no 'gard'" },
        { "chapters.py", "\"Turnip Patch\": 10101", "\"Turnip Pach\": 10101", "no stage is named 'Turnip Pach'" },
        { "guide.py", "kThirdFightGuide: next", "kThirdFightGuide: [say(\"Hm.\")] + next",
            "a step was added before this one, or taken away: kStageView asks for step 2" },
        { "guide.py", "press(PRACTISE, \"Once more!", "say(\"Hm.\"), press(PRACTISE, \"Once more!",
            "a step was added before this one, or taken away: kPracticeView asks for step 6" },
    };
    for (auto& [file, right, wrong, told] : cases) {
        const auto text = read(makers / file);
        const auto at = text.find(right);
        ASSERT_NE(at, std::string::npos) << right;
        std::ofstream(makers / file) << std::string(text).replace(at, std::string(right).size(), wrong);
        const auto command = "python3 -B " + (makers / "make.py").string() + " " + (root / "made").string() + " 2>&1";
        std::string said;
        auto* pipe = popen(command.c_str(), "r");
        for (char part[256]; fgets(part, sizeof part, pipe);)
            said += part;
        EXPECT_NE(pclose(pipe), 0) << told;
        const auto line = 1 + std::count(text.begin(), text.begin() + long(at), '\n');
        EXPECT_EQ(said.find("tools/gamedata/" + std::string(file) + ":" + std::to_string(line) + ": " + told), 0u)
            << said;
        EXPECT_EQ(std::ranges::count(said, '\n'), 1) << said;
        std::ofstream(makers / file) << text;
    }
    fs::remove_all(root);
}

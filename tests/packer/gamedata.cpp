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

// Runs a copy of the scripts that make the game's tables.
class GameDataMaker : public testing::Test {
protected:
    GameDataMaker()
    {
        fs::create_directories(m_root / "tools");
        fs::copy(sourcePath("tools/gamedata"), scripts);
        for (auto* seen : { "bundle", "Classes", "standin" })
            fs::create_directory_symlink(sourcePath(seen), m_root / seen);
    }
    ~GameDataMaker() override { fs::remove_all(m_root); }

    // Returns what the scripts print.
    std::string make(bool succeeds)
    {
        const auto command = "python3 -B " + (scripts / "make.py").string() + " " + made.string() + " 2>&1";
        std::string printed;
        auto* pipe = popen(command.c_str(), "r");
        for (char part[256]; fgets(part, sizeof part, pipe);)
            printed += part;
        EXPECT_EQ(pclose(pipe) == 0, succeeds) << printed;
        return printed;
    }

private:
    const fs::path m_root = fs::temp_directory_path() / ("gamedata-" + std::to_string(getpid()));

protected:
    const fs::path scripts = m_root / "tools/gamedata", made = m_root / "made";
};

}

// Each case replaces `right` by `wrong` in one of the scripts. The error message must name the changed line.
TEST_F(GameDataMaker, TellsAMistakeOnTheLineWhereItWasMade)
{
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
        const auto text = read(scripts / file);
        const auto at = text.find(right);
        ASSERT_NE(at, std::string::npos) << right;
        std::ofstream(scripts / file) << std::string(text).replace(at, std::string(right).size(), wrong);
        const auto said = make(false);
        const auto line = 1 + std::count(text.begin(), text.begin() + long(at), '\n');
        EXPECT_EQ(said.find("tools/gamedata/" + std::string(file) + ":" + std::to_string(line) + ": " + told), 0u)
            << said;
        EXPECT_EQ(std::ranges::count(said, '\n'), 1) << said;
        std::ofstream(scripts / file) << text;
    }
}

// Translates two words in all scripts. Fields of the tables and of particle effects have the same names, and must keep
// them.
TEST_F(GameDataMaker, WordsForAttributesCanBeTranslated)
{
    for (auto& script : fs::directory_iterator(scripts)) {
        auto text = read(script);
        for (auto& [word, translation] : { std::pair { "\"attack\"", "\"hoher Mut\"" }, { "\"speed\"", "\"Tempo\"" } })
            for (size_t at; (at = text.find(word)) != std::string::npos;)
                text.replace(at, std::string(word).size(), translation);
        std::ofstream(script.path()) << text;
    }
    make(true);
    const auto formations = read(made / "tables/battle.textproto");
    EXPECT_NE(formations.find("Hoher Mut +30"), std::string::npos);
    EXPECT_NE(formations.find(" attack: 30"), std::string::npos);
    EXPECT_NE(read(made / "tables/general.textproto").find("\"Hoher Mut +"), std::string::npos);
    EXPECT_NE(read(made / "tables/Skill_General.textproto").find("Raises the hoher Mut of"), std::string::npos);
    for (auto& file : fs::recursive_directory_iterator(made / "publish")) {
        const auto scene = file.is_regular_file() ? read(file) : "";
        EXPECT_EQ(scene.find("\"Tempo\":"), std::string::npos) << file << ": a translated property";
    }
}

/*
 * Turns the lines of the *.cases files into parameters for tests. readCases() splits each line
 * into its parts, and SetUp() then divides the first part into `orders` and `steps`, which the
 * tests put into their scripts. run() turns a failed step into an exception, so a test can stop
 * from within a helper.
 */
#include "tests/reconnect/cases.h"

#include "tests/paths.h"
#include "walk/script.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

static std::string nextPart(std::istream& line, char end)
{
    std::string part;
    std::getline(line >> std::ws, part, end);
    // If the part is blank, find_last_not_of() returns npos, and npos + 1 is 0, so everything is
    // erased.
    return part.erase(part.find_last_not_of(' ') + 1);
}

std::vector<Case> readCases()
{
    std::vector<Case> cases;
    for (auto& entry : std::filesystem::directory_iterator(sourcePath("tests/reconnect"))) {
        if (entry.path().extension() != ".cases")
            continue;
        std::ifstream file(entry.path());
        for (std::string text; std::getline(file, text);) {
            std::istringstream line(text);
            Case row;
            if (!(line >> row.command))
                continue; // an empty line, or a comment
            row.request = nextPart(line, ':');
            row.way = nextPart(line, '|');
            row.action = nextPart(line, '|');
            row.wayAfter = nextPart(line, '|');
            row.name = engine::format("%s_%d_%s", entry.path().stem().string(), row.command, row.request);
            // Names of tests must be unique. The row isn't in `cases` yet, so the second one with
            // the same request finds one other and gets "_2".
            if (auto others = std::ranges::count(cases, row.request, &Case::request))
                row.name += engine::format("_%d", others + 1);
            cases.push_back(row);
        }
    }
    return cases;
}

void CaseTest::SetUp()
{
    if (GetParam().isSkipped())
        GTEST_SKIP() << GetParam().way;
    for (auto& step : walk::splitSteps(GetParam().way))
        (step.text.starts_with("server ") ? orders : steps) += step.text + "; ";
    PlayTest::SetUp();
}

void CaseTest::run(const std::string& script)
{
    if (auto result = play(script); !result)
        throw std::runtime_error(result.message());
}

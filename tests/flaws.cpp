/*
 * Makes a test fail if the game reports a flaw that the test didn't announce, or if an announced
 * flaw doesn't come. expectFlaw() and overlookFlaws() add to a shared list of allowances. After
 * each test, the listener takes the engine's flaws, drops those that contain an allowance's text,
 * reports the rest along with expected flaws that are still due, and empties the list.
 * failTestsOnFlaws() has to be called before the tests run.
 */
#include "tests/support/flaws.h"

#include "engine/base/log.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace {

struct Allowance {
    std::string part;
    bool isDue; // whether the flaw is expected, but hasn't been reported yet
};
std::vector<Allowance> allowances;

bool isAllowed(const std::string& flaw)
{
    bool allowed = false;
    // Goes on after the first match, since one flaw may fulfil several allowances.
    for (auto& allowance : allowances)
        if (flaw.find(allowance.part) != flaw.npos) {
            allowance.isDue = false;
            allowed = true;
        }
    return allowed;
}

std::string nameOfTest(const testing::TestInfo& test)
{
    return std::string(test.test_suite_name()) + '.' + test.name();
}

// Prints the end of the game's log after a failed test.
void printEndOfLog(const std::string& since)
{
    constexpr ptrdiff_t kLines = 40;
    auto log = engine::recentLog();
    // Searches backwards for the latest line with the test's name, which OnTestStart() has logged.
    // base() points to the line after it, or to the start of the log if the name isn't found. At
    // most the last 40 lines are printed.
    auto begin = std::find(log.rbegin(), log.rend(), since).base();
    begin = std::max(begin, log.end() - std::min(kLines, std::ssize(log)));
    std::for_each(begin, log.end(), [](auto& line) { printf("  | %s\n", line.c_str()); });
}

class FlawListener : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo& test) override { engine::logText(nameOfTest(test)); }
    void OnTestEnd(const testing::TestInfo& test) override
    {
        // Has to come before the check for due allowances, because isAllowed() clears `isDue`
        // along the way.
        for (auto& flaw : takeUnexpectedFlaws())
            ADD_FAILURE_AT(test.file(), test.line()) << "Flaw: " << flaw << "\n(tests/support/flaws.h, if it's meant)";
        for (auto& allowance : allowances)
            if (allowance.isDue)
                ADD_FAILURE_AT(test.file(), test.line()) << "No flaw says: " << allowance.part;
        allowances.clear();
        if (test.result()->Failed())
            printEndOfLog(nameOfTest(test));
    }
};

}

void expectFlaw(std::string part)
{
    allowances.push_back({ std::move(part), true });
}

void overlookFlaws(std::string part)
{
    allowances.push_back({ std::move(part), false });
}

std::vector<std::string> takeUnexpectedFlaws()
{
    auto flaws = engine::takeFlaws();
    std::erase_if(flaws, isAllowed);
    return flaws;
}

void failTestsOnFlaws()
{
    engine::setLogQuiet(true);
    // GoogleTest takes ownership of the listener and deletes it.
    testing::UnitTest::GetInstance()->listeners().Append(new FlawListener);
}

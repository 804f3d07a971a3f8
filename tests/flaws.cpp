#include "tests/support/flaws.h"

#include "engine/base/log.h"

#include <gtest/gtest.h>

namespace {

struct Allowance {
    std::string part;
    bool isDue; // expected, and not seen yet
};
std::vector<Allowance> allowances;

bool isAllowed(const std::string& flaw)
{
    bool allowed = false;
    for (auto& allowance : allowances)
        if (flaw.find(allowance.part) != flaw.npos) {
            allowance.isDue = false;
            allowed = true;
        }
    return allowed;
}

class FlawListener : public testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo& test) override
    {
        for (auto& flaw : takeUnexpectedFlaws())
            ADD_FAILURE_AT(test.file(), test.line()) << "Flaw: " << flaw << "\n(tests/support/flaws.h, if it's meant)";
        for (auto& allowance : allowances)
            if (allowance.isDue)
                ADD_FAILURE_AT(test.file(), test.line()) << "No flaw says: " << allowance.part;
        allowances.clear();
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
    testing::UnitTest::GetInstance()->listeners().Append(new FlawListener);
}

#pragma once

#include "tests/support/play.h"

#include <string>
#include <vector>

// A line of the files *.cases. lost_answers.cpp explains their format.
struct Case {
    std::string name; // for example, league_839_Send
    int command = 0;
    std::string request, way, action, wayAfter;

    bool isSkipped() const { return way == "to do" || way.starts_with('('); }
    friend std::ostream& operator<<(std::ostream& out, const Case& it) { return out << it.way << " | " << it.action; }
};

std::vector<Case> readCases();

// The base class of tests that run once for each case.
class CaseTest : public PlayTest, public testing::WithParamInterface<Case> {
protected:
    void SetUp() override;
    void run(const std::string& script); // throws if a step fails

    // The steps that prepare the case's request: `orders` has those that begin with "server", and `steps` the others.
    std::string orders, steps;
};

#define EACH_CASE(test)                                                                                                \
    INSTANTIATE_TEST_SUITE_P(Each, test, testing::ValuesIn(readCases()), [](auto& chosen) { return chosen.param.name; })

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

// Uses its own development servers, which carry out all requests.
class CaseTest : public PlayTest, public testing::WithParamInterface<Case> {
protected:
    void SetUp() override;
    void run(const std::string& script); // throws if a step fails

    // `orders`: the test orders for the server in the case's first part; `steps`: the other steps there.
    std::string orders, steps;
};

#define EACH_CASE(test)                                                                                                \
    INSTANTIATE_TEST_SUITE_P(Each, test, testing::ValuesIn(readCases()), [](auto& chosen) { return chosen.param.name; })

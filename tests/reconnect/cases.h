#pragma once

#include "tests/support/play.h"

#include <string>
#include <vector>

// A line of the files *.cases, which lost_answers.cpp explains.
struct Case {
    std::string name; // league_839_Send
    int command = 0;
    std::string request, way, action, wayAfter;

    bool isSkipped() const { return way == "to do" || way.starts_with('('); }
    friend std::ostream& operator<<(std::ostream& out, const Case& it) { return out << it.way << " | " << it.action; }
};

std::vector<Case> readCases();

// Has stand-in servers of its own, which do what they are asked.
class CaseTest : public PlayTest, public testing::WithParamInterface<Case> {
protected:
    void SetUp() override;
    void run(const std::string& script); // throws where it fails

    std::string orders, steps; // the first part's orders to the server, and its other steps
};

#define EACH_CASE(test)                                                                                                \
    INSTANTIATE_TEST_SUITE_P(Each, test, testing::ValuesIn(readCases()), [](auto& chosen) { return chosen.param.name; })

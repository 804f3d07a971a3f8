#pragma once

#include <string>
#include <vector>

// A flaw (engine/base/log.h) on any thread fails the running test, unless one of these functions has allowed it. Both
// take a part of the flaw's text, and hold for the whole test.

void expectFlaw(std::string part); // the test fails without one
void overlookFlaws(std::string part = ""); // they may come or not; without a text: all, for tests that feed in noise

void failTestsOnFlaws();
std::vector<std::string> takeUnexpectedFlaws(); // since the last call; the caller has to fail the test

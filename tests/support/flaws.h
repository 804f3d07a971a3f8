#pragma once

#include <string>
#include <vector>

// A flaw (engine/base/log.h) on any thread fails the running test, unless one of these functions has allowed it. `part`
// is a part of the flaw's text. The permission lasts until the end of the test.

void expectFlaw(std::string part); // allows the flaw, but fails the test if it isn't reported
// Allows the flaw, whether or not it's reported. An empty `part` allows all flaws, for tests with random input.
void overlookFlaws(std::string part = "");

void failTestsOnFlaws();
// Returns the flaws reported since the last call, except those that the test has allowed. The caller must fail the test
// if there are any.
std::vector<std::string> takeUnexpectedFlaws();

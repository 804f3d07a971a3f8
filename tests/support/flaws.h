#pragma once

#include <string>
#include <vector>

// Every test fails on a flaw (engine/base/log.h), on whichever thread it's raised, unless it has said otherwise. Both
// hold for the whole test, and take a part of the flaw's text.

void expectFlaw(std::string part); // the test fails without one
void overlookFlaws(std::string part = ""); // they may come or not; without a text: all, for tests that feed in noise

void failTestsOnFlaws();
std::vector<std::string> takeUnexpectedFlaws(); // since the last call; whoever takes them fails the test

#pragma once

#include <string>

// What orders say instead of numbers: "events Honey Talisman", "attempts Arena 0", "push 151 unseen=Tower". All take
// the number as well, and throw for a word that's neither.
namespace standin {

int eventOf(const std::string& word);
int activityOf(const std::string& word); // an adventure or an event
int guideOf(const std::string& word);

}

#pragma once

#include "walk/selector.h"

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace walk {

class Walk;
using StepAction = std::function<void(Walk&)>;

struct Step {
    std::string text;
    int line = 0;
};

// Splits a script into steps. A step ends at ";" or at the end of the line, and "#" begins a comment, except within
// quotes.
std::vector<Step> splitSteps(std::string_view script);

// Thrown if a step is written incorrectly.
struct StepSyntaxError : std::runtime_error {
    using runtime_error::runtime_error;
};

// Parses a step from left to right. The functions throw StepSyntaxError if the next word is missing or isn't what they
// expect.
class StepParser {
public:
    explicit StepParser(std::string_view step)
        : m_rest(step)
    {
    }

    bool atEnd();
    bool take(std::string_view words); // removes the words if they come next, and returns whether they did
    bool isAtNumber();
    double number();
    int text(); // parses a text's name or id, and returns the id
    unsigned view(); // parses a screen's name or id, and returns the id
    engine::Point point();
    Selector thing();
    TextPattern wording(); // parses a quoted text or $NameOfText; takes anything else literally, up to the step's end
    std::string rest();
    // Removes and returns what comes before `word`; ignores `word` within quotes.
    std::string before(std::string_view word);

private:
    void skipBlanks();
    bool takeLetter(char letter);
    bool isAtCaption() const { return m_rest.starts_with('"') || m_rest.starts_with('$'); }
    TextPattern caption();
    int numberOr(int (*named)(std::string_view), const char* what);
    [[noreturn]] void miss(const char* what) const;

    std::string_view m_rest;
};

// Parses the step with the functions that steps.def lists. Throws StepSyntaxError.
StepAction parseStep(std::string_view step);
// Tries the action for `patience` seconds. Returns whether it was done.
bool canDo(Walk& walk, const StepAction& action, double patience);

}

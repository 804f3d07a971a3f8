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

// Steps end at ";" and at the end of a line, comments begin with "#"; neither within quotes.
std::vector<Step> splitSteps(std::string_view script);

// Thrown for a step that isn't written correctly.
struct StepSyntaxError : std::runtime_error {
    using runtime_error::runtime_error;
};

// Reads a step from left to right. Throws StepSyntaxError if the next word is missing or of another kind.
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
    int text(); // the id of a text, which is given by name or id
    unsigned view(); // the id of a screen, which is given by name or id
    engine::Point point();
    Selector thing();
    TextPattern wording(); // one in quotes, a $TEXT, or all the rest
    std::string rest();
    std::string before(std::string_view word); // what comes before `word`, which doesn't count within quotes

private:
    void skipBlanks();
    bool takeLetter(char letter);
    bool isAtCaption() const { return m_rest.starts_with('"') || m_rest.starts_with('$'); }
    TextPattern caption();
    int numberOr(int (*named)(std::string_view), const char* what);
    [[noreturn]] void miss(const char* what) const;

    std::string_view m_rest;
};

StepAction parseStep(std::string_view step); // by the rows of steps.def; throws StepSyntaxError
bool canDo(
    Walk& walk, const StepAction& action, double patience); // tries for `patience` seconds; true: the action was done

}

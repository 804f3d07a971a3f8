#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The program plays by itself, in stepped time. Steps are separated by ";":
//
//     tap NAME             a scene-file member, or X,Y in design points
//     type TEXT            into the text field in use
//     back                 the back key
//     wait SECONDS
//     until member NAME    until it shows
//     shot FILE.png        what the player would see
//     quit
//
// A step waits until it can be done; after 60 s of the program's time, or when the program ends, it has failed.
class Steps {
public:
    enum class State { Playing, Done, Failed };

    explicit Steps(std::string_view text);

    State frame(); // plays exactly one frame, also when no step is left
    bool play(); // to the end; false when a step failed
    const std::string& failure() const { return m_failure; } // what went wrong, in a sentence

    // A step of the program's own. The function gets what follows the name and is called after each frame, until it no
    // longer says `Playing`.
    using Step = std::function<State(const std::string& argument)>;
    static void define(const std::string& name, Step step);

private:
    struct Planned {
        std::string text, argument;
        Step step; // none: waits for so many seconds
        double seconds = 0;
    };
    bool plan(const std::string& text);
    void failStepsLeft();

    std::vector<Planned> m_steps;
    size_t m_next = 0;
    double m_waited = 0; // since the last step was done
    std::string m_failure;
};

}

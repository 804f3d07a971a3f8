/*
 * Turns the command line into Options by running the same parser twice. The first pass serves only
 * to load the walk's script, whose first line may hold more options. The second pass reads those
 * options followed by the command line's, and a later value replaces an earlier one. An argument
 * that the parser refuses, or a script that can't be opened, ends the process with code 2, while
 * --help ends it with 0.
 */
#include "host/options.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <sstream>

namespace host {

namespace {

const char* const kUsage = R"(./run [gallery] [options]
  --frame WIDTHxHEIGHT   size of the screen in pixels (640x960)
  --offscreen            needs no display; ends after the last step
  --walk FILE            plays the steps in FILE; its first line may set options: "#! --frame 750x1334"
  --do "STEP; STEP"      plays these steps, after those of FILE
  --shots FOLDER         where to save the pictures of `shot`, and one of a failure; without it, FILE saves none
  --log                  prints the game's log during a walk
  --spoil                fails if a screen reads later what it must take from its manager when it opens
  --data FOLDER          where the game keeps its files; without it, a walk starts on an empty device
  --settings FILE        names the servers; without it, ./run starts its own

A walk is a list of steps, separated by ";" or line breaks; "#" starts a comment. Each step waits until it can be done,
for up to 60 s of simulated time. If it never can, or on any flaw, the walk fails and prints what was on stage. The last
line of the output names the views that were seen.

)";

const char* const kWords = R"(
THING is something visible, the frontmost if there are several; a tap goes to the button that it belongs to
  btn_ok                 a member of a scene file
  "Pets", $Reconnect     something with this text
  list[3], list[-1]      a row, after scrolling to it; in anything but a list, a child
  list["Ember Fox"]      the row with this text in it
  list[3].btn_call       a thing within another
  320,480                a place in points from the lower left, whatever is there
TEXT is the rest of the step, or in quotes; * matches anything, $ConnectionLost is the text of that name in
bundle/texts.txt
)";

[[noreturn]] void help()
{
    std::printf("%s", kUsage);
// Expands each entry of steps.def into one line of the help. The name and the arguments are joined
// as adjacent string literals, so an entry must give literals for both. The function is ignored
// here and needs no declaration.
#define STEP(name, arguments, meaning, function) std::printf("  %-22s %s\n", name " " arguments, meaning);
#include "walk/steps.def"
#undef STEP
    std::printf("%s", kWords);
    std::exit(0);
}

[[noreturn]] void refuse(const std::string& argument)
{
    std::fprintf(stderr, "Invalid argument \"%s\"; see --help.\n", argument.c_str());
    std::exit(2);
}

std::string readScript(const std::string& path)
{
    std::ifstream file(path);
    if (!file) {
        std::fprintf(stderr, "There's no file \"%s\".\n", path.c_str());
        std::exit(2);
    }
    // Copies the file unchanged, with its line breaks: optionsOf() needs the first one, and the
    // others separate steps.
    return { std::istreambuf_iterator(file), {} };
}

// Splits the first line at white space if it starts with "#!"; any other script gives an empty
// list. In "#! --frame 750x1334" the line break is at index 19, so substr(2, 17) leaves two
// arguments. Without a line break, npos - 2 is still a huge length, and substr() stops at the end
// of the script. Quotes have no meaning here, so a value can't contain a space.
std::vector<std::string> optionsOf(const std::string& script)
{
    std::istringstream line(script.starts_with("#!") ? script.substr(2, script.find('\n') - 2) : "");
    return { std::istream_iterator<std::string>(line), {} };
}

Options read(const std::vector<std::string>& arguments)
{
    Options options;
    options.surface.title = "ZQ Card";
    auto& walk = options.walk;
    std::string steps;
    for (size_t i = 0; i < arguments.size(); ++i) {
        auto& argument = arguments[i];
        // Moves the loop on to the option's value, so that it isn't parsed as an option itself. If
        // there's none, the message names the option, to which `argument` still refers.
        auto value = [&] {
            if (++i == arguments.size())
                refuse(argument);
            return arguments[i];
        };
        if (argument == "gallery")
            options.gallery = true;
        else if (argument == "--offscreen")
            options.surface.offscreen = true;
        else if (argument == "--walk")
            walk.script = readScript(walk.name = value());
        else if (argument == "--do")
            steps = value();
        else if (argument == "--shots")
            walk.shots = value();
        else if (argument == "--log")
            walk.withLog = true;
        else if (argument == "--spoil")
            walk.spoils = true;
        else if (argument == "--data")
            options.data = value();
        else if (argument == "--settings")
            options.settings = std::filesystem::canonical(value()); // throws if the file is missing
        else if (argument == "--frame") {
            auto size = value();
            int& width = options.surface.width;
            int& height = options.surface.height;
            // "750" yields only one number and "0x960" a width of 0, so both are refused.
            if (std::sscanf(size.c_str(), "%dx%d", &width, &height) != 2 || width < 1 || height < 1)
                refuse(size);
        } else if (argument == "--help")
            help();
        else
            refuse(argument);
    }
    // Tests the name of the file, not its content, so an empty script still counts as a walk.
    options.walks = !walk.name.empty() || !steps.empty();
    // The line break keeps these steps out of the file's last line, which may be a comment. It
    // also means that optionsOf() never takes options from the text of --do.
    walk.script += steps.empty() ? "" : '\n' + steps;
    // Without a script file, pictures go to the working directory. With one, the folder stays
    // empty unless --shots names it.
    if (walk.name.empty() && walk.shots.empty())
        walk.shots = ".";
    return options;
}

}

Options readOptions(const std::vector<std::string>& arguments)
{
    // With "--frame 750x1334" in the file and "--frame 640x960" on the command line, the screen
    // gets 640x960. Switches such as --offscreen can only be turned on, so the command line can't
    // undo one that the file sets.
    auto all = optionsOf(read(arguments).walk.script);
    all.insert(all.end(), arguments.begin(), arguments.end()); // options of the command line override those of the file
    return read(all);
}

}

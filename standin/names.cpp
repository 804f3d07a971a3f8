/*
 * Turns the words of test commands into numeric ids. The lists of names are built at startup by
 * including files of entries, and the public functions differ in the list that they hand to idOf,
 * which does the search. A word that matches no name is accepted if it consists of digits, and
 * otherwise ends in an exception.
 */
#include "standin/names.h"

#include <algorithm>
#include <cctype>
#include <set>
#include <stdexcept>

namespace standin {

namespace {

constexpr std::string_view briefly(std::string_view command)
{
    // The bare "ZQCMD_" must come last, because the other prefixes begin with it: otherwise
    // ZQCMD_CSC_PET_CALL would become CSC_PET_CALL instead of PET_CALL.
    for (std::string_view start : { "ZQCMD_CSC_", "ZQCMD_CS_", "ZQCMD_SC_", "ZQCMD_" })
        if (command.starts_with(start))
            return command.substr(start.size());
    return command;
}

const Names kCommands {
#define CLIENT(id, name) { briefly(#name), id },
#define SERVER(id, name) { briefly(#name), id },
#include "network/protocol/commands.def"
};
const Names kEvents {
#include "names/EventIds.inc"
};
const Names kAdventures {
#include "names/AdventureIds.inc"
};
const Names kGuides {
#include "names/GuideIds.inc"
};

}

int idOf(const std::string& word, const Names& names)
{
    // A set, so that a name listed twice with the same id isn't ambiguous; only different ids are.
    std::set<int> called;
    for (auto& [name, id] : names)
        if (name == word)
            called.insert(id);
    if (called.size() > 1)
        throw std::runtime_error("Ambiguous name: " + word);
    if (!called.empty())
        return *called.begin();
    if (word.empty() || !std::ranges::all_of(word, [](unsigned char letter) { return std::isdigit(letter); }))
        throw std::runtime_error("Unknown name: " + word);
    return std::stoi(word);
}

int commandOf(const std::string& word)
{
    const int command = idOf(word, kCommands);
    // idOf lets any number through, so the id is looked up once more.
    if (std::ranges::none_of(kCommands, [command](auto& known) { return known.second == command; }))
        throw std::runtime_error("commands.def has no command " + word);
    return command;
}

int eventOf(const std::string& word)
{
    return idOf(word, kEvents);
}

int activityOf(const std::string& word)
{
    // If a name is in both lists, the adventure wins. Numbers go to kEvents, which makes no
    // difference to them.
    const bool isAdventure = std::ranges::count(kAdventures, word, &Names::value_type::first) > 0;
    return idOf(word, isAdventure ? kAdventures : kEvents);
}

int guideOf(const std::string& word)
{
    return idOf(word, kGuides);
}

}

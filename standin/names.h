#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

// What orders say instead of numbers: "refuse PET_CALL", "events Honey Talisman", "give "Layer Cake" 3". All take the
// number as well, and throw std::runtime_error for a word that's neither.
namespace standin {

using Names = std::vector<std::pair<std::string_view, int>>;

int idOf(const std::string& word, const Names& names);

// As players read them in the game.
template <class... Tables>
Names namesIn(const Tables&... tables)
{
    Names names;
    auto add = [&](auto& rows) {
        for (auto& row : rows)
            names.emplace_back(row.name(), int(row.id()));
    };
    (add(tables), ...);
    return names;
}

int commandOf(const std::string& word); // as commands.def has it, without ZQCMD_ and who sends it
int eventOf(const std::string& word);
int activityOf(const std::string& word); // an adventure, or else an event
int guideOf(const std::string& word);

}

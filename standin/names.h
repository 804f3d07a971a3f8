#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Names that orders can use instead of ids: "refuse PET_CALL", "events Honey Talisman", "give "Layer Cake" 3". All
// functions accept the id as well, and throw std::runtime_error for a word that's neither.
namespace standin {

using Names = std::vector<std::pair<std::string_view, int>>;

int idOf(const std::string& word, const Names& names);

// The names that players read in the game.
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

int commandOf(const std::string& word); // as in commands.def, without the prefix: ZQCMD_, and CSC_, CS_ or SC_
int eventOf(const std::string& word);
int activityOf(const std::string& word); // an adventure, or else an event
int guideOf(const std::string& word);

}

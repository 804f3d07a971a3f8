#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Names that test commands can use instead of ids, as in `refuse PET_CALL`, `events Honey Talisman` or
// `give "Layer Cake" 3`. All functions accept ids, too, and throw std::runtime_error for an unknown name.
namespace standin {

using Names = std::vector<std::pair<std::string_view, int>>;

int idOf(const std::string& word, const Names& names);

// Collects from the tables' rows the names that players see in the game.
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

// `word` is a name from commands.def without its prefix ZQCMD_, ZQCMD_CSC_, ZQCMD_CS_ or ZQCMD_SC_.
int commandOf(const std::string& word);
int eventOf(const std::string& word);
int activityOf(const std::string& word); // `word` names an adventure or an event
int guideOf(const std::string& word);

}

#include "standin/names.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <stdexcept>

namespace standin {

namespace {

using Names = std::map<std::string, int>;

const Names kEvents {
#include "names/EventIds.inc"
};
const Names kAdventures {
#include "names/AdventureIds.inc"
};
const Names kGuides {
#include "names/GuideIds.inc"
};

int idOf(const std::string& word, const Names& names)
{
    if (auto found = names.find(word); found != names.end())
        return found->second;
    if (word.empty() || !std::ranges::all_of(word, [](unsigned char letter) { return std::isdigit(letter); }))
        throw std::runtime_error("Nothing is called " + word);
    return std::stoi(word);
}

}

int eventOf(const std::string& word)
{
    return idOf(word, kEvents);
}

int activityOf(const std::string& word)
{
    return idOf(word, kAdventures.contains(word) ? kAdventures : kEvents);
}

int guideOf(const std::string& word)
{
    return idOf(word, kGuides);
}

}

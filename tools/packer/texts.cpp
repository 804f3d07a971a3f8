#include "tools/packer/rows.h"

#include <algorithm>
#include <cctype>
#include <cstring>
#include <regex>
#include <set>

namespace pack {

std::optional<std::string> valuesOf(const std::string& text)
{
    static const std::regex conversion(R"(%(?:(\d)\$)?[-+ #.\d]*([a-zA-Z%]))");
    std::string taken;
    bool numbered = false, counted = false;
    for (std::sregex_iterator one(text.begin(), text.end(), conversion), end; one != end; ++one) {
        const char kind = *(*one)[2].first;
        if (kind == '%')
            continue;
        const bool hasNumber = (*one)[1].matched;
        (hasNumber ? numbered : counted) = true;
        const size_t place = hasNumber ? size_t(*(*one)[1].first - '1') : taken.size();
        if (place > 8 || (numbered && counted))
            return {};
        taken.resize(std::max(taken.size(), place + 1), ' ');
        if (taken[place] != ' ' && taken[place] != kind)
            return {};
        taken[place] = kind;
    }
    return taken;
}

// Returns whether the word can be the name of a text. Walks use these names, and tools/names.py makes constants of them
// for the code.
static bool isName(std::string_view word)
{
    auto isLetterOrDigit = [](unsigned char c) { return std::isalnum(c); };
    return !word.empty() && std::isupper(static_cast<unsigned char>(word[0]))
        && std::ranges::all_of(word, isLetterOrDigit);
}

// Converts the list of texts to the table that the client reads. A line of the list is "5 Buy now", or "5:Buy Buy now"
// if the text has the name Buy. The table begins with the number of texts. The texts follow in the order of their ids,
// each after its length. Numbers are big-endian.
static std::string packTexts(const std::string& name, const std::string& source)
{
    constexpr size_t kLongest = 0x7fff;
    std::map<int, std::string> texts;
    std::set<std::string> names;
    int highest = -1;
    eachLine(source, [&](int number, const std::string& line) {
        Place place { name, number };
        char* end = nullptr;
        long id = std::strtol(line.c_str(), &end, 10);
        if (end == line.c_str() || (*end && *end != ' ' && *end != ':') || id < 0 || id >= long(kLongest))
            throw Mistake(place, "a line is 'ID text' or 'ID:Name text'");
        if (*end == ':') {
            std::string called(end + 1, std::strcspn(end + 1, " "));
            if (!isName(called))
                throw Mistake(
                    place, "'" + called + "' isn't a name: those are letters and digits, the first a capital");
            if (!names.insert(called).second)
                throw Mistake(place, "another text is named " + called);
            end += 1 + called.size();
        }
        std::string text = *end ? end + 1 : "";
        for (size_t at = 0; (at = text.find("\\n", at)) != std::string::npos; ++at)
            text.replace(at, 2, "\n");
        if (text.size() > kLongest)
            throw Mistake(place, "the text is too long");
        if (!valuesOf(text))
            throw Mistake(place, "number either all values, as in \"%2$s: %1$d\", or none");
        if (!texts.emplace(int(id), text).second)
            throw Mistake(place, "text " + std::to_string(id) + " is defined twice");
        highest = std::max(highest, int(id));
    });
    if (!texts.contains(0))
        throw Mistake({ name, 1 }, "text 0 is missing: it stands in for unknown ids");

    std::string packed;
    auto number = [&](size_t value) {
        packed += char(value >> 8);
        packed += char(value);
    };
    number(highest + 1);
    for (int id = 0; id <= highest; ++id) {
        auto found = texts.find(id);
        // A missing text is shown as its id.
        auto text = found == texts.end() ? "#" + std::to_string(id) : found->second;
        number(text.size());
        packed += text;
    }
    return packed;
}

void planTexts(Plan& plan)
{
    auto path = plan.sources.folder / "texts.txt";
    if (exists(path))
        plan.add({ { "str.bin" }, stampOf(path),
            [path, name = nameOf(plan.sources, path)] { return std::vector { packTexts(name, readFile(path)) }; } });
}

}

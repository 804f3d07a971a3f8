#include "Base/TextForLog.h"

#include "Base/StringManager.h"

#include <algorithm>
#include <optional>
#include <set>
#include <string_view>

namespace {

constexpr struct {
    std::string_view name;
    int id;
} kTexts[] = {
#include "names/TextIds.inc"
};

// A text from the string table, prepared for the log. Numbers that were filled in stay, and texts that were filled in
// become "...".
struct LoggedText {
    std::string text;
    int ownLetters = 0; // letters that come from the string table
};

// Returns no value if `text` can't be the result of the printf format `form`.
std::optional<LoggedText> matchFormat(std::string_view form, std::string_view text)
{
    constexpr std::string_view kNumbers = "0123456789-.%";
    const size_t plain = std::min(form.find('%'), form.size());
    const size_t type = form.find_first_of("%diuxXcsfg", plain + 1);
    if (!text.starts_with(form.substr(0, plain)))
        return {};
    const LoggedText head { std::string(form.substr(0, plain)), int(plain) };
    text.remove_prefix(plain);
    if (type == form.npos)
        return form.size() == plain && text.empty() ? std::optional(head) : std::nullopt;
    const bool isText = form[type] == 's';
    for (size_t length = 0; length <= text.size(); ++length) {
        if (!isText && length > 0 && kNumbers.find(text[length - 1]) == kNumbers.npos)
            break;
        if (auto rest = matchFormat(form.substr(type + 1), text.substr(length)))
            return LoggedText { head.text + (isText ? "..." : std::string(text.substr(0, length))) + rest->text,
                head.ownLetters + rest->ownLetters };
    }
    return {};
}

constexpr std::string_view kBetweenWords = " \n.,:;!?()<>/\"";

template <class Take>
void eachWord(std::string_view text, Take take) // calls `take(separators before the word, word)`
{
    while (!text.empty()) {
        const size_t begin = std::min(text.find_first_not_of(kBetweenWords), text.size());
        const size_t end = std::min(text.find_first_of(kBetweenWords, begin), text.size());
        take(text.substr(0, begin), text.substr(begin, end - begin));
        text.remove_prefix(end);
    }
}

// Removes names of players from a text that the server has written. To do so, it replaces every word that doesn't occur
// in the string table.
std::string tellOwnWords(std::string_view text)
{
    std::set<std::string_view> own;
    for (auto& [name, id] : kTexts)
        eachWord(StringManager::GetString(id), [&](auto, auto word) { own.insert(word); });
    std::string told;
    eachWord(text, [&](auto before, auto word) {
        told += before;
        told += own.contains(word) ? word : "...";
    });
    return told;
}

}

std::string textForLog(const std::string& text)
{
    constexpr size_t kLongest = 500; // bytes; a text from the server may have any length
    if (text.size() > kLongest)
        return engine::format("(%d bytes)", text.size());
    LoggedText best;
    for (auto& [name, id] : kTexts)
        if (auto told = matchFormat(StringManager::GetString(id), text); told && told->ownLetters > best.ownLetters)
            best = { engine::format("$%s %s", name, told->text), told->ownLetters };
    auto line = best.ownLetters > 0 ? best.text : tellOwnWords(text);
    std::ranges::replace(line, '\n', ' ');
    return line;
}

#pragma once

#include <charconv>
#include <functional>
#include <limits>
#include <span>
#include <string>
#include <tuple>

namespace engine {
class Object;
}

// Opens the links of rich texts. A link has the form "KIND:ARGUMENT,ARGUMENT". For some kinds, the first argument is a
// subkind. Each feature has a function, listed in features.def, that registers the links to the feature:
//
//     ZQTextLink::add("1:3", [](int chapter, int map, int stage) { ... });
//
//     1:1,FEATURE               a feature of the home screen
//     1:2,PAGE                  a page of the gifts
//     1:3,CHAPTER,MAP,STAGE     a stage of the campaign
//     2:TYPE,ID                 details: item 1, equipment 2, general 3, soul of a general 4, skill 6,
//                               fragment of a skill 7, gift for a general 8
//     3:GUID                    a player
//     4:0,ADDRESS               a web page; works only in texts by the system
//     5:GUID,LEVEL,NAME         joining a league
//     6:COMMAND                 a command that is sent to the server; works only in texts by the system
//
// Links may come from other players, so their arguments are checked. A link opens nothing if arguments are missing or
// negative.
namespace ZQTextLink {
using Arguments = std::span<const std::string>;

// Sets the function that opens links of this kind. An earlier function for the same kind is replaced.
void addOpener(const std::string& kind, std::function<void(Arguments)> open);

// Sets a function that is called first for each tapped link. If the function returns true, it has handled the link, and
// no opener is called.
void setChatLinks(std::function<bool(engine::Object* tapped, const std::string& link)> open);

void DoLink(engine::Object* tapped, const std::string& link, bool fromSystem);

namespace detail {
inline bool read(const std::string& text, std::string& value)
{
    value = text;
    return true;
}
template <class Number>
bool read(const std::string& text, Number& value)
{
    uint64_t number = 0;
    auto result = std::from_chars(text.data(), text.data() + text.size(), number);
    value = Number(number);
    return result.ec == std::errc() && number <= uint64_t(std::numeric_limits<Number>::max());
}
template <class... Values>
std::function<void(Arguments)> opener(std::function<void(Values...)> open)
{
    return [open](Arguments arguments) {
        std::tuple<std::decay_t<Values>...> values;
        bool complete = arguments.size() >= sizeof...(Values);
        size_t next = 0;
        std::apply([&](auto&... value) { ((complete = complete && read(arguments[next++], value)), ...); }, values);
        if (complete)
            std::apply(open, values);
    };
}
}

template <class F>
void add(const std::string& kind, F open)
{
    addOpener(kind, detail::opener(std::function(std::move(open))));
}
}

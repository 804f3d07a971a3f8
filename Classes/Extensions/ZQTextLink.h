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

// Opens the links of rich texts. A link reads "KIND:ARGUMENT,ARGUMENT"; for some kinds, the first argument is a
// subkind. A feature adds the links that lead to it, in the function that features.def lists for it:
//
//     ZQTextLink::add("1:3", [](int chapter, int map, int stage) { ... });
//
//     1:1,FEATURE               a feature of the home screen
//     1:2,PAGE                  gifts
//     1:3,CHAPTER,MAP,STAGE     a stage of the campaign
//     2:KIND,ID                 the detail of an item 1, equipment 2, general 3, the same as a soul 4, skill 6,
//                               fragment of a skill 7, gift for a general 8
//     3:GUID                    a player
//     4:0,ADDRESS               a web page           } only in texts
//     6:COMMAND                 back to the server   } of the system's own
//     5:GUID,LEVEL,NAME         joining a league
//
// Links come from outside, so their arguments are checked: an opener is called only if all that it takes are there, and
// numbers are 0 or more.
namespace ZQTextLink {
using Arguments = std::span<const std::string>;

void addOpener(const std::string& kind, std::function<void(Arguments)> open); // a later one replaces the earlier

// Called before all openers, with the piece of text that was tapped. True: it has handled the link.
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

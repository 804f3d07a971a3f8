#pragma once

#include <optional>
#include <string>

namespace title {
class titleinfo;
}

// What wearing a title adds, in words: "Attack" and "+ 20".
struct TitleBonus {
    static std::optional<TitleBonus> first(const title::titleinfo& title);
    static std::optional<TitleBonus> second(const title::titleinfo& title);

    std::string attribute, value;
};

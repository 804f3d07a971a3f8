#pragma once

#include <optional>
#include <string>

namespace title {
class titleinfo;
}

// What a title adds while the player wears it, as texts such as "Attack" and "+ 20".
struct TitleBonus {
    static std::optional<TitleBonus> first(const title::titleinfo& title);
    static std::optional<TitleBonus> second(const title::titleinfo& title);

    std::string attribute, value;
};

#pragma once

#include <algorithm>
#include <string_view>

// Whether a text from a server or a table is safe in a path. Letters, digits, "_" and "-" can't lead to another folder.
inline bool isSafeFileName(std::string_view name)
{
    auto isPlain = [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
    };
    return !name.empty() && std::ranges::all_of(name, isPlain);
}

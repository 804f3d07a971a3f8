#pragma once

#include <filesystem>
#include <set>
#include <string>

inline constexpr char kMark[] = ": unknown property tried"; // logged when the game reads a marked copy

std::set<std::string> membersOf(const std::filesystem::path& file);
// Writes a copy without the member `missing`, and with an unknown property, so that the game logs when it reads it.
void writeMarked(const std::filesystem::path& file, const std::filesystem::path& copy, const std::string& missing = "");

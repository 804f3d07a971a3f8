#pragma once

#include <filesystem>
#include <set>
#include <string>

inline constexpr char kMark[] = ": unknown property tried"; // the game says so when it reads a marked copy

std::set<std::string> membersOf(const std::filesystem::path& file);
// A copy with a property that the game doesn't know, so that it says when it reads it; without one of its members.
void writeMarked(const std::filesystem::path& file, const std::filesystem::path& copy, const std::string& missing = "");

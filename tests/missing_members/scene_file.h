#pragma once

#include <filesystem>
#include <set>
#include <string>

// The game logs this when it reads a copy made by writeMarked().
inline constexpr char kMark[] = ": unknown property tried";

std::set<std::string> membersOf(const std::filesystem::path& file);
// Copies a scene file, but leaves out the member `missing`. Adds an unknown property, so that the log shows whether the
// game reads the copy.
void writeMarked(const std::filesystem::path& file, const std::filesystem::path& copy, const std::string& missing = "");

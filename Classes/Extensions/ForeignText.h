#pragma once

#include <string>
#include <string_view>

class ZQCCBNode;

// What other players and the server have written may be of any length, and hold line breaks and broken bytes.

std::string wholeCharacters(std::string_view text, size_t most); // the first so many; broken bytes are left out
// On one line of a label, and ending in "..." where it would be wider.
void showForeignLine(ZQCCBNode& file, const std::string& label, std::string_view text, float width);
// Markup stays as it is. Any other text, of which a rich text would show nothing, becomes one string in that colour.
std::string asMarkup(const std::string& text, unsigned color);
// What a player says or is called, for a rich text. Line breaks and many blanks become one blank: what stands on a line
// of its own could pass for the system's.
std::string onOneLine(std::string_view text);
// The same for a name that is formatted into markup: without the signs of which its markers are made.
std::string withoutMarkup(std::string_view text);

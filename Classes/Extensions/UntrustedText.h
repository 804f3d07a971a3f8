#pragma once

#include <string>
#include <string_view>

class ZQCCBNode;

// For texts by other players and the server, which may have any length, and contain line breaks and invalid bytes.

std::string wholeCharacters(std::string_view text, size_t most); // the first `most` of them, without invalid bytes
// Shows the text on one line of a label, shortened with "..." to that width.
void showUntrustedLine(ZQCCBNode& file, const std::string& label, std::string_view text, float width);
// Returns markup as it is. Plain text, which a rich text wouldn't show, becomes one string in that colour.
std::string asMarkup(const std::string& text, unsigned color);
// Prepares a player's words or name for a rich text. Line breaks and runs of spaces become one space: text on a line of
// its own could pass for a message of the system.
std::string onOneLine(std::string_view text);
// The same for a name that is formatted into markup: also removes "<" and ">", of which markers are made.
std::string withoutMarkup(std::string_view text);

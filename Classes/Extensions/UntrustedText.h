#pragma once

#include <string>
#include <string_view>

class ZQCCBNode;

// For texts from other players and the server. Such a text may have any length, and may contain line breaks and invalid
// bytes.

// Returns at most the first `most` characters, without invalid bytes.
std::string wholeCharacters(std::string_view text, size_t most);
// Shows the text on a single line of a label. If it's wider than `width`, it's cut and ends in "...".
void showUntrustedLine(ZQCCBNode& file, const std::string& label, std::string_view text, float width);
// Turns plain text into markup, with this colour. Returns the text unchanged if it's markup already.
std::string asMarkup(const std::string& text, unsigned color);
// Prepares a player's words or name for a rich text. Line breaks and runs of spaces become one space, since text on a
// line of its own could pass for a message from the system.
std::string onOneLine(std::string_view text);
// Like onOneLine, for a name that is inserted into markup. Also removes "<" and ">", so the name can't contain markup.
std::string withoutMarkup(std::string_view text);

#pragma once

#include <initializer_list>
#include <string>

class ZQCCBNode;

// Members whose place or presence follows from what they show.

void showOrHide(ZQCCBNode& file, const std::string& label, const std::string& text); // hidden without a text
void placeBehind(ZQCCBNode& file, const std::string& label, const std::string& first); // both anchored at their left
// From top to bottom on a tablet, which is the parent of the label, of either kind: ideographs one below the other, an
// alphabet as on the spine of a book. What is too long for the tablet is drawn smaller.
void showUpright(ZQCCBNode& file, const std::string& label, const std::string& text);
// Those that are visible stand side by side around their parent's origin, their middles a step apart.
void centreVisible(ZQCCBNode& file, std::initializer_list<const char*> members, float step);
// A window is no higher than what its list holds now. What stands above the list comes down with its upper edge.
void fitWindow(ZQCCBNode& file, const std::string& list, float leastHeight = 0);
// A window whose thing offers no deeds is shorter by their row. For a change only: windows begin with it.
void setButtonRow(ZQCCBNode& file, bool present);
// White, and as wide as the holder, from whose upper edge it hangs in place of what that held.
void showRichText(ZQCCBNode& file, const std::string& holder, const std::string& markup);

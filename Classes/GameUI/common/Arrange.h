#pragma once

#include <initializer_list>
#include <string>

class ZQCCBNode;

// Members whose position or visibility depends on what they show.

void showOrHide(ZQCCBNode& file, const std::string& label, const std::string& text); // hidden without a text
void placeBehind(ZQCCBNode& file, const std::string& label, const std::string& first); // both anchored at their left
// Writes from top to bottom on a tablet, which is the label's parent: ideographs one below the other, an alphabet as on
// the spine of a book. Text that is too long for the tablet is drawn smaller. Takes either kind of label.
void showUpright(ZQCCBNode& file, const std::string& label, const std::string& text);
// Lines up the visible members around their parent's origin, with their middles a step apart.
void centreVisible(ZQCCBNode& file, std::initializer_list<const char*> members, float step);
// Makes a window no higher than its list's current content. What is above the list moves down with its upper edge.
void fitWindow(ZQCCBNode& file, const std::string& list, float leastHeight = 0);
// Adds or removes a window's row of buttons, and changes its height to match. Call it only for a change: windows begin
// with the row.
void setButtonRow(ZQCCBNode& file, bool present);
// Replaces the holder's content by white text, as wide as the holder and aligned with its upper edge.
void showRichText(ZQCCBNode& file, const std::string& holder, const std::string& markup);

#pragma once

#include <initializer_list>
#include <string>

class ZQCCBNode;

// Functions that move, resize or hide the members of a scene file to suit their content.

// Hides the label if the text is empty.
void showOrHide(ZQCCBNode& file, const std::string& label, const std::string& text);
// Puts `label` to the right of `first`; both must be anchored at their left edges.
void placeBehind(ZQCCBNode& file, const std::string& label, const std::string& first);
// Writes a text from top to bottom, on the plate that is the label's parent. Chinese characters are placed one below
// the other. Other scripts are turned by 90 degrees, as on the spine of a book. Text that is longer than the plate is
// drawn smaller. The label may be a Label or a BitmapLabel.
void showVerticalText(ZQCCBNode& file, const std::string& label, const std::string& text);
// Centres the visible members horizontally on their parent's origin. Their centres are `step` points apart.
void centreVisible(ZQCCBNode& file, std::initializer_list<const char*> members, float step);
// Reduces a window's height so that it fits the current content of its list. Members above the list move down with the
// window's upper edge.
void fitWindow(ZQCCBNode& file, const std::string& list, float leastHeight = 0);
// Adds or removes the room for a row of buttons in a window. Windows in scene files already have this room. Each call
// changes the window's height, so call this only when the row appears or disappears.
void setButtonRow(ZQCCBNode& file, bool present);
// Replaces the holder's content by white rich text. The text is as wide as the holder and begins at its upper edge.
void showRichText(ZQCCBNode& file, const std::string& holder, const std::string& markup);

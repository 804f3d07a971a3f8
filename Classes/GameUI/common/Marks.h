#pragma once

#include <string>

class ZQCCBNode;

// The small symbols on pictures and beside them: elements, levels, ratings and empty slots.

// The sprite sheet with the elements, the empty slots, a tick ("duihao.png") and a cross ("cha.png").
inline constexpr const char* kMarksSheet = "publish/Common/UI/common/common_n.plist";
// Returns a name for setSpriteFrame that works even if the sheet isn't loaded.
std::string markFrame(const std::string& name);

// Shows the symbol of an element, such as fire or water. Hides the sprite if the element is unknown.
void showElement(ZQCCBNode& file, const std::string& sprite, int element);
std::string levelText(int level); // the number with the word for "level"
// Returns the picture of a VIP level, as a name for setSpriteFrame. A level that is too high gets the picture of the
// highest level.
std::string vipFrame(int level);

// Shows a gold, silver or bronze medal for places 1 to 3, in the row's sprite "medal".
void showMedal(ZQCCBNode& row, int place);

// These two functions replace the holder's content.
void showRating(ZQCCBNode& file, const std::string& holder, int rating); // for a general or equipment; 56 x 56 points
// Shows a level, and the symbol of souls if `isSoul` is true. Levels below 1 are hidden. The holder must be in the
// centre of a picture of 96 x 96 points.
void showLevelMark(ZQCCBNode& file, const std::string& holder, int level, bool isSoul = false);

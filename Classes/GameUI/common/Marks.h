#pragma once

#include <string>

class ZQCCBNode;

// The small signs on and beside pictures: elements, levels, ratings, empty slots.

// It holds the frames of elements and of empty slots, "duihao.png" (a tick) and "cha.png" (a cross).
inline constexpr const char* kMarksSheet = "publish/Common/UI/common/common_n.plist";
std::string markFrame(const std::string& name); // for setSpriteFrame, even if that sheet isn't held

void showElement(ZQCCBNode& file, const std::string& sprite, int element); // hidden for a number that is no element
std::string levelText(int level); // with its word
std::string vipFrame(int level); // for setSpriteFrame; that of the highest level for all above it

// Gold, silver or bronze behind the number of the first three: the sprite "medal" in the row of any ranking.
void showMedal(ZQCCBNode& row, int place);

// These put a scene file on a holder's origin, in place of what it held.
void showRating(ZQCCBNode& file, const std::string& holder, int rating); // of a general or of equipment; 56 x 56
// Over the 96 x 96 picture in whose middle the holder stands: a level, which is hidden below 1, or the sign of souls.
void showLevelMark(ZQCCBNode& file, const std::string& holder, int level, bool isSoul = false);

#pragma once

#include <string>
#include <vector>

// Counts who uses a sprite sheet: its frames are there from the first use to the last release.
namespace ZQPlistManager {
void AddSpriteFrameWithFile(const std::string& plist);
void RemoveSpriteFrameWithFile(const std::string& plist); // one that nobody added changes nothing
bool IsSpriteFrameLoaded(const std::string& plist);
void AddSpriteFrameWithFileAndTexture(const std::string& plist, const std::string& textureFile); // uncounted, unused
void ClearSpriteFrame(); // a scene change has dropped the frames: who still releases one changes nothing
void LogAllPlist();
}

// The sheets of a screen, for as long as it lives:
//
//     SheetUse m_sheets { "publish/pet/pet.plist" };
class SheetUse {
public:
    SheetUse(std::initializer_list<const char*> plists);
    ~SheetUse();
    SheetUse(const SheetUse&) = delete;
    SheetUse& operator=(const SheetUse&) = delete;

private:
    std::vector<std::string> m_plists;
};

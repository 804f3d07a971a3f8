#pragma once

#include <string>
#include <vector>

// Counts the users of each sprite sheet. Its frames are loaded from the first use to the last release.
namespace ZQPlistManager {
void AddSpriteFrameWithFile(const std::string& plist);
void RemoveSpriteFrameWithFile(const std::string& plist); // does nothing for a sheet that wasn't added
bool IsSpriteFrameLoaded(const std::string& plist);
// Isn't counted; nothing in the game uses it.
void AddSpriteFrameWithFileAndTexture(const std::string& plist, const std::string& textureFile);
void ClearSpriteFrame(); // after a scene change has dropped the frames; releases by earlier users then do nothing
void LogAllPlist();
}

// The sheets of a screen, for as long as it lives:
//
//     LoadedSheets m_sheets { "publish/pet/pet.plist" };
class LoadedSheets {
public:
    LoadedSheets(std::initializer_list<const char*> plists);
    ~LoadedSheets();
    LoadedSheets(const LoadedSheets&) = delete;
    LoadedSheets& operator=(const LoadedSheets&) = delete;

private:
    std::vector<std::string> m_plists;
};

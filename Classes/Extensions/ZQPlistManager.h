#pragma once

#include <string>
#include <vector>

// Counts the screens and other objects that use each sprite sheet. The sheet's frames are in the frame cache from the
// first use to the last release.
namespace ZQPlistManager {
void AddSpriteFrameWithFile(const std::string& plist);
void RemoveSpriteFrameWithFile(const std::string& plist); // does nothing if the sheet isn't loaded
bool IsSpriteFrameLoaded(const std::string& plist);
// Loads the sheet without counting a user.
void AddSpriteFrameWithFileAndTexture(const std::string& plist, const std::string& textureFile);
// Called when a change of scenes has unloaded all sheets. If screens of the old scene release their sheets later, the
// new scene's sheets stay loaded.
void ClearSpriteFrame();
void LogAllPlist();
}

// Keeps sprite sheets loaded as long as this object exists. Screens usually have such an object as a member:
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

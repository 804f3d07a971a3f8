#include "Extensions/ZQPlistManager.h"

#include "engine/base/log.h"
#include "engine/draw/frame.h"
#include "engine/draw/texture.h"

#include <map>

using namespace engine;

static std::map<std::string, int> plistReferenceMap; // number of screens and other objects that use each sheet
// Number of objects of the previous scene that still use each sheet. These objects release their sheets only after the
// new scene has loaded its own. With a separate count, they can't remove a sheet that the new scene uses.
static std::map<std::string, int> formerUsers;

// Returns false if the sheet had no users.
static bool dropUser(std::map<std::string, int>& users, const std::string& plist)
{
    auto sheet = users.find(plist);
    if (sheet == users.end())
        return false;
    if (--sheet->second == 0)
        users.erase(sheet);
    return true;
}

void ZQPlistManager::AddSpriteFrameWithFile(const std::string& plist)
{
    if (plistReferenceMap[plist]++ == 0)
        FrameCache::addSheet(plist);
}

void ZQPlistManager::RemoveSpriteFrameWithFile(const std::string& plist)
{
    if (!dropUser(formerUsers, plist) && dropUser(plistReferenceMap, plist) && !IsSpriteFrameLoaded(plist))
        FrameCache::removeSheet(plist);
}

bool ZQPlistManager::IsSpriteFrameLoaded(const std::string& plist)
{
    return plistReferenceMap.contains(plist);
}

void ZQPlistManager::AddSpriteFrameWithFileAndTexture(const std::string& plist, const std::string& textureFile)
{
    FrameCache::addSheet(plist, TextureCache::load(textureFile));
}

void ZQPlistManager::ClearSpriteFrame()
{
    for (auto& [plist, users] : plistReferenceMap)
        formerUsers[plist] += users;
    plistReferenceMap.clear();
}

void ZQPlistManager::LogAllPlist()
{
    log("%s", std::string(42, '='));
    for (auto& [plist, users] : plistReferenceMap)
        log("PLIST REFERENCE : [%s], %d", plist, users);
}

LoadedSheets::LoadedSheets(std::initializer_list<const char*> plists)
    : m_plists(plists.begin(), plists.end())
{
    for (auto& plist : m_plists)
        ZQPlistManager::AddSpriteFrameWithFile(plist);
}

LoadedSheets::~LoadedSheets()
{
    for (auto& plist : m_plists)
        ZQPlistManager::RemoveSpriteFrameWithFile(plist);
}

#include "Extensions/ZQPlistManager.h"

#include "engine/base/log.h"
#include "engine/draw/frame.h"
#include "engine/draw/texture.h"

#include <map>

using namespace engine;

static std::map<std::string, int> plistReferenceMap; // users, by sheet
static int clearings = 0;

void ZQPlistManager::AddSpriteFrameWithFile(const std::string& plist)
{
    if (plistReferenceMap[plist]++ == 0)
        FrameCache::addSheet(plist);
}

void ZQPlistManager::RemoveSpriteFrameWithFile(const std::string& plist)
{
    auto sheet = plistReferenceMap.find(plist);
    if (sheet == plistReferenceMap.end() || --sheet->second > 0)
        return;
    plistReferenceMap.erase(sheet);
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
    plistReferenceMap.clear();
    ++clearings;
}

void ZQPlistManager::LogAllPlist()
{
    log("%s", std::string(42, '='));
    for (auto& [plist, users] : plistReferenceMap)
        log("PLIST REFERENCE : [%s], %d", plist, users);
}

SheetUse::SheetUse(std::initializer_list<const char*> plists)
    : m_plists(plists.begin(), plists.end())
    , m_clearing(clearings)
{
    for (auto& plist : m_plists)
        ZQPlistManager::AddSpriteFrameWithFile(plist);
}

SheetUse::~SheetUse()
{
    if (m_clearing != clearings)
        return;
    for (auto& plist : m_plists)
        ZQPlistManager::RemoveSpriteFrameWithFile(plist);
}

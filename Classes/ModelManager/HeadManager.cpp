/*
 * Answers requests for players' pictures from files on the device where it can, and by download
 * otherwise. A request that needs a download waits in m_requests, and the reply finds it again by
 * openId alone. Each reply ends at most one request, the oldest with that id, so two observers of
 * the same player are answered in the order in which they asked.
 */
#include "ModelManager/HeadManager.h"

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/file/files.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/people/FriendManager.h"

#include <algorithm>
#include <cctype>

using namespace engine;

namespace {

constexpr const char* kFolder = "head";

// Ids come from the server and may hold anything. Characters that could lead to another file are written as numbers.
std::string pictureFile(const std::string& openId)
{
    auto path = Files::getWritablePath() + kFolder + '/';
    // For example, "a/b" becomes "a%2Fb". A percent sign is itself written as "%25", so an id that
    // already contains "%2F" can't end up with the same name as "a/b".
    for (unsigned char c : openId)
        path += std::isalnum(c) || c == '_' || c == '-' ? std::string(1, char(c)) : format("%%%02X", int(c));
    return path;
}

}

HeadManager* HeadManager::Instance()
{
    static auto* manager = new HeadManager;
    return manager;
}

HeadManager::HeadManager()
{
    Files::createFolder(kFolder);
}

void HeadManager::getHeadByOpenIdAndUrl(MHeadmanger* observer, const std::string& openId, const std::string& url)
{
    bool isAddress = !openId.empty() && !url.empty();
    auto file = pictureFile(openId);
    // A stored file that can't be loaded gives null here, which leads to a new download.
    auto* picture = isAddress && Files::exists(file) ? TextureCache::load(file) : nullptr;
    if (picture || !isAddress) {
        if (observer)
            observer->handleHeadLoaded(openId, picture, picture != nullptr);
        return;
    }
    // Stored before the download starts, because a reply without a stored request is dropped.
    m_requests.push_back({ openId, observer, observer != nullptr });
    PagRequest::Instance()->Request(this, url, openId);
}

void HeadManager::removeRequest(MHeadmanger* observer)
{
    // The reference of a destroyed observer reads as null, just like that of a request made
    // without an observer. isObserved tells them apart, so the latter stays and its picture is
    // still saved.
    std::erase_if(m_requests, [observer](auto& request) { return request.isObserved && request.observer == observer; });
}

Texture* HeadManager::getDefaultHead(const std::string& openId)
{
    auto* player = FriendManager::Instance()->getFriendInfoByOpendId(openId);
    return player ? TextureCache::load(GeneralManager::Instance()->getFaceFullPath(player->faceID)) : nullptr;
}

std::vector<HeadManager::HeadRequestInfo>::iterator HeadManager::firstFor(const std::string& openId)
{
    removeRequest(nullptr); // drops the requests whose observers are gone
    return std::ranges::find(m_requests, openId, &HeadRequestInfo::openId);
}

void HeadManager::HandleHttpData(const std::string& data, const std::string& openId)
{
    auto request = firstFor(openId);
    if (request == m_requests.end())
        return;
    auto file = pictureFile(openId);
    Files::writeCopy(file, data);
    auto* picture = TextureCache::load(file);
    if (!picture)
        Files::remove(file); // the picture can't be decoded; without the file, it's downloaded again next time
    answer(request, picture);
}

void HeadManager::HandleHttpError(int, const std::string& openId)
{
    if (auto request = firstFor(openId); request != m_requests.end())
        answer(request, nullptr);
}

void HeadManager::answer(std::vector<HeadRequestInfo>::iterator request, Texture* own)
{
    // These are copies, so they outlive the erased element.
    auto [openId, observer, isObserved] = *request;
    m_requests.erase(request); // done before the call, since the observer may be destroyed or request more pictures
    if (observer)
        observer->handleHeadLoaded(openId, own ? own : getDefaultHead(openId), own != nullptr);
}

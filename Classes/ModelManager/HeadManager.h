#pragma once

#include "engine/draw/texture.h"
#include "network/PagRequest.h"

#include <string>
#include <vector>

// Receives the head pictures that players have on the publisher's platform. If `downloaded` is false, the texture is a
// stand-in.
class MHeadmanger : public engine::Delegate {
public:
    virtual void handleHeadLoaded(const std::string& openId, engine::Texture* texture, bool downloaded) = 0;
};

// The pictures that players have on the publisher's platform. Each is downloaded once and stays in the folder "head". A
// friend without one is shown as a general. Observers that are destroyed before their picture comes aren't notified.
class HeadManager : public MHttpResponse {
public: // nothing in the game uses getHeadByOpenIdAndUrl
    static HeadManager* Instance();

    // If the picture is already here, the observer is notified at once.
    void getHeadByOpenIdAndUrl(MHeadmanger* observer, const std::string& openId, const std::string& url);
    void removeRequest(MHeadmanger* observer);
    static engine::Texture* getDefaultHead(const std::string& openId); // null if that player isn't a friend

    void HandleHttpData(const std::string& data, const std::string& openId) override;
    void HandleHttpError(int status, const std::string& openId) override;

private:
    HeadManager();

    struct HeadRequestInfo {
        std::string openId;
        engine::WeakRef<MHeadmanger> observer;
        bool isObserved;
    };
    std::vector<HeadRequestInfo>::iterator firstFor(const std::string& openId);
    void answer(std::vector<HeadRequestInfo>::iterator request, engine::Texture* own); // null: the player has none

    std::vector<HeadRequestInfo> m_requests; // in the order in which they were made
};

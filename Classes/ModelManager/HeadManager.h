#pragma once

#include "engine/draw/texture.h"
#include "network/PagRequest.h"

#include <string>
#include <vector>

// Receives the head pictures that players have on the publisher's platform. If `downloaded` is false, the texture is a
// default picture.
class MHeadmanger : public engine::Delegate {
public:
    virtual void handleHeadLoaded(const std::string& openId, engine::Texture* texture, bool downloaded) = 0;
};

// Downloads the head pictures that players have on the publisher's platform, and keeps them in the folder "head". A
// friend without a picture gets the face of a general. Observers that are destroyed before their picture arrives aren't
// notified.
class HeadManager : public MHttpResponse {
public:
    static HeadManager* Instance();

    // Downloads a picture and passes it to the observer. A picture that was downloaded earlier is passed at once.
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
    // Ends a request by passing a picture to its observer. `own` is the player's own picture; if it's null, the
    // observer gets the default picture.
    void answer(std::vector<HeadRequestInfo>::iterator request, engine::Texture* own);

    std::vector<HeadRequestInfo> m_requests; // in the order in which the requests were made
};

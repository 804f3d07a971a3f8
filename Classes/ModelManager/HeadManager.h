#pragma once

#include "engine/draw/texture.h"
#include "network/PagRequest.h"

#include <list>
#include <string>

// Who waits for a player's head picture. One that's destroyed first hears nothing.
class MHeadmanger {
public:
    virtual ~MHeadmanger();
    // Null: there's none. `ok` tells the player's own picture from the one of a general who stands in.
    virtual void handleHeadLoaded(const std::string& openId, engine::Texture* texture, bool ok) = 0;
};

// The pictures that players have on the publisher's platform. Each is downloaded once and stays in the folder "head".
class HeadManager : public MHttpResponse {
public:
    static HeadManager* Instance();

    // A picture that is here already is told at once.
    void getHeadByOpenIdAndUrl(MHeadmanger* observer, const std::string& openId, const std::string& url);
    void removeRequest(MHeadmanger* observer);
    static engine::Texture* getDefaultHead(const std::string& openId); // null for somebody who is no friend

    void HandleHttpData(const std::string& data, const std::string& openId) override;
    void HandleHttpError(int status, const std::string& openId) override;

private:
    HeadManager();

    struct HeadRequestInfo {
        MHeadmanger* observer;
        std::string openId;
    };
    std::list<HeadRequestInfo>::iterator firstFor(const std::string& openId);
    void answer(std::list<HeadRequestInfo>::iterator request, engine::Texture* own); // null: it has none

    std::list<HeadRequestInfo> m_requests;
};

#pragma once

#include "engine/http/http.h"

#include <string>
#include <vector>

// The base class of everything that sends HTTP requests. When a request has ended, HandleHttpData or HandleHttpError is
// called on the main thread. Neither is called if the request succeeded but the reply is empty. When the object is
// destroyed, its requests are cancelled.
class MHttpResponse {
public:
    virtual ~MHttpResponse();
    virtual void HandleHttpData(const std::string& data, const std::string& tag) = 0;
    virtual void HandleHttpError(int status, const std::string& tag) = 0; // status -1: the server didn't respond
};

// Sends the game's HTTP requests.
class PagRequest {
public:
    static PagRequest* Instance();

    void Request(MHttpResponse* caller, const std::string& url, const std::string& tag);
    void Download(MHttpResponse* caller, const std::string& url, const std::string& tag); // see `Http::download`
    float Progress(const MHttpResponse* caller) const; // progress of the caller's download, from 0 to 1
    void Cancel(MHttpResponse* caller); // cancels all of the caller's requests
    bool IsPending(const MHttpResponse* caller) const; // whether any of the caller's requests is unfinished

private:
    PagRequest();
    engine::HttpRequest* prepare(MHttpResponse* caller, const std::string& url, const std::string& tag);
    void RequestFinished(engine::HttpRequest* request, const engine::HttpResponse& response);

    struct RequestPair {
        engine::Ref<engine::HttpRequest> request;
        MHttpResponse* caller;
    };
    std::vector<RequestPair> m_pending;
};

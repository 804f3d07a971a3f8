/*
 * Sends HTTP requests for objects that derive from MHttpResponse and passes each result back to
 * the object that asked. The list m_pending ties a request to its caller from before it is sent
 * until it finishes or is cancelled. RequestFinished drops a result that has no entry there, which
 * is what keeps results away from callers that have been destroyed.
 */
#include "network/PagRequest.h"

#include "engine/base/log.h"

#include <algorithm>

using namespace engine;

namespace {
constexpr int kTimeout = 10; // seconds
constexpr size_t kLongestUrl = 1023;
constexpr size_t kLoggedBody = 200; // bytes that are logged of a failed response, which may be long
}

MHttpResponse::~MHttpResponse()
{
    PagRequest::Instance()->Cancel(this);
}

PagRequest* PagRequest::Instance()
{
    // Never deleted, so that an MHttpResponse destroyed while the program exits can still call
    // Cancel.
    static auto* requests = new PagRequest;
    return requests;
}

PagRequest::PagRequest()
{
    Http::setConnectTimeout(kTimeout);
    Http::setReadTimeout(kTimeout);
}

HttpRequest* PagRequest::prepare(MHttpResponse* caller, const std::string& url, const std::string& tag)
{
    // A longer URL is cut, not refused: one of 1030 bytes loses its last 7, which may belong to a
    // parameter.
    auto* request = HttpRequest::create(
        url.substr(0, kLongestUrl),
        [this](HttpRequest* done, const HttpResponse& response) { RequestFinished(done, response); }, tag);
    // The entry must exist before the request is sent, or RequestFinished would ignore its result.
    m_pending.push_back({ request, caller });
    return request;
}

void PagRequest::Request(MHttpResponse* caller, const std::string& url, const std::string& tag)
{
    Http::send(prepare(caller, url, tag));
}

void PagRequest::Download(MHttpResponse* caller, const std::string& url, const std::string& tag)
{
    Http::download(prepare(caller, url, tag));
}

float PagRequest::Progress(const MHttpResponse* caller) const
{
    // Finds the caller's oldest unfinished request, since new ones are appended. The result is 0
    // if there is none.
    auto found = std::ranges::find(m_pending, caller, &RequestPair::caller);
    return found == m_pending.end() ? 0 : Http::progress(found->request);
}

void PagRequest::Cancel(MHttpResponse* caller)
{
    // The predicate also cancels the request. That works because erase_if applies it exactly once
    // to each entry.
    std::erase_if(m_pending, [caller](auto& pair) {
        if (pair.caller == caller)
            Http::cancel(pair.request);
        return pair.caller == caller;
    });
}

bool PagRequest::IsPending(const MHttpResponse* caller) const
{
    return std::ranges::find(m_pending, caller, &RequestPair::caller) != m_pending.end();
}

void PagRequest::RequestFinished(HttpRequest* request, const HttpResponse& response)
{
    auto found = std::ranges::find(m_pending, request, [](auto& pair) { return pair.request.get(); });
    if (found == m_pending.end())
        return;
    // Copied first, because erasing the entry invalidates `found`.
    auto* caller = found->caller;
    m_pending.erase(found); // before the caller's handler runs, because the handler may change this list
    auto& tag = request->getTag();
    if (!response.success) {
        log("http error %d : %s  %s", response.status, response.error, response.body.substr(0, kLoggedBody));
        caller->HandleHttpError(response.status, tag);
        return;
    }
    log("Http download finished. Tag : [%s]", tag);
    log("download data size is %d", response.body.size());
    if (!response.body.empty())
        caller->HandleHttpData(response.body, tag);
}

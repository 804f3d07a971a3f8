#pragma once

#include "engine/base/callback.h"

#include <string>

namespace engine {

class HttpRequest;

struct HttpResponse {
    bool success = false; // complete, with status 200 to 299
    int status = -1; // -1 for transport errors and time-outs
    std::string error;
    std::string body;
};

// A GET request. Only http and https are allowed, also for redirects.
class HttpRequest : public Object {
public:
    // Called exactly once, on the main thread, unless the request was cancelled. To tell requests apart, compare the
    // objects, since several can have the same tag.
    using Done = Callback<void(HttpRequest*, const HttpResponse&)>;

    static HttpRequest* create(const std::string& url, const Done& done, const std::string& tag = {});
    bool init(const std::string& url, const Done& done, const std::string& tag);

    const std::string& getUrl() const { return m_url; }
    const std::string& getTag() const { return m_tag; }
    const Done& getDone() const { return m_done; }

private:
    std::string m_url, m_tag;
    Done m_done;
};

// The process has one HTTP client, which can run several requests at once. `send` keeps a request alive while it runs.
namespace Http {
void setConnectTimeout(int seconds);
void setReadTimeout(int seconds); // the longest time without receiving a byte, not the total time
void send(HttpRequest* request);
// Like `send`, but for large files. If the connection breaks, the download connects again and continues. It fails when
// no new bytes have arrived for as long as the read timeout. The next request for the same URL then continues where the
// failed one stopped. The file may have changed in between, so the caller must check the result.
void download(HttpRequest* request);
float progress(const HttpRequest* request); // of a running download, from 0 to 1
void cancel(HttpRequest* request); // the request's callback won't be called
void deliver(); // called by the director once a frame: runs the callbacks
}

}

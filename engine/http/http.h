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

// A GET. Only http and https, redirects included.
class HttpRequest : public Object {
public:
    // Called exactly once, on the main thread, unless the request was cancelled. To tell requests apart, compare the
    // objects, not their tags.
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

// One client for the process; several requests at a time. `send` keeps a request alive while it runs.
namespace Http {
void setConnectTimeout(int seconds);
void setReadTimeout(int seconds); // without receiving a byte; not the total time
void send(HttpRequest* request);
// The same for a file. After a broken connection the download resumes, as long as bytes arrive. A failed one also
// resumes when it's started again. The file may change in between, so the caller must check the result.
void download(HttpRequest* request);
float progress(const HttpRequest* request); // of a download that runs, from 0 to 1
void cancel(HttpRequest* request); // no callback follows
void deliver(); // called by the director once a frame: runs the callbacks
}

}

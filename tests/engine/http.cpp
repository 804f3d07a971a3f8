/*
 * Sends real requests to a small server on the loopback address that breaks off, stalls, redirects
 * or refuses, depending on the path. Replies are handed over only when the test calls
 * Http::deliver(), so callbacks run on the test's own thread and the collected answers need no
 * lock. Most tests collect them by URL through the fixture and wait for a number of entries; the
 * download test runs its own loop, because it also watches the progress. The read timeout is
 * shared by all requests, so a test that changes it sets it back to 30 at its end.
 */
#include "engine/http/http.h"

#include <arpa/inet.h>
#include <atomic>
#include <chrono>
#include <gtest/gtest.h>
#include <map>
#include <netdb.h>
#include <optional>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <vector>

using namespace engine;
using namespace std::chrono_literals;

// Replaces the system's function, and simulates a name server that doesn't respond.
extern "C" int getaddrinfo(const char*, const char*, const addrinfo*, addrinfo**)
{
    // Longer than the 10 seconds that waitFor() allows, so a request that has to wait for this
    // look-up makes its test fail.
    std::this_thread::sleep_for(20s);
    return EAI_AGAIN;
}

namespace {

// The pattern repeats every 251 bytes, which doesn't divide the piece size: byte 60,000 is 11, not
// 0. A piece that is joined at the wrong place therefore shows up in the comparison.
const std::string kFile = [] {
    std::string file(200'000, 0);
    for (size_t i = 0; i < file.size(); ++i)
        file[i] = char(i % 251);
    return file;
}();
constexpr size_t kPiece = 60'000; // bytes that arrive before the connection is lost

// A local server that simulates faults. The path of a request determines the fault. Each connection has its own thread.
class Server {
public:
    Server()
        : m_listener(socket(AF_INET, SOCK_STREAM, 0))
    {
        // Port 0 lets the system pick a free port; getsockname() below then tells which one it
        // was.
        sockaddr_in address { AF_INET, 0, { htonl(INADDR_LOOPBACK) }, {} };
        socklen_t size = sizeof address;
        if (bind(m_listener, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(m_listener, 16) != 0)
            throw std::runtime_error("No port");
        getsockname(m_listener, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + '/';
        // Starts last, when the socket is listening and the url is complete.
        m_accepting = std::thread([this] {
            for (int peer; (peer = accept(m_listener, nullptr, nullptr)) >= 0;)
                m_serving.emplace_back([this, peer] {
                    serve(peer);
                    close(peer);
                });
        });
    }
    ~Server()
    {
        // Wakes the thread that is blocked in accept(), which then fails and ends the loop. That
        // thread must be joined before m_serving is walked, because it adds to the list, and the
        // socket is closed only when nobody uses it any longer.
        shutdown(m_listener, SHUT_RDWR);
        m_accepting.join();
        for (auto& thread : m_serving)
            thread.join();
        close(m_listener);
    }

    std::string url;
    // Atomic, because each connection counts on its own thread while the test resets and reads the
    // number.
    std::atomic<int> visits = 0; // the number of requests for the file

private:
    // Without MSG_NOSIGNAL, writing to a client that has hung up would raise SIGPIPE and end the
    // whole test program.
    static void write(int peer, const std::string& text) { send(peer, text.data(), text.size(), MSG_NOSIGNAL); }
    // The length is the announced one. Callers simulate a lost connection by sending fewer bytes
    // than that before the socket is closed. Each header in `more` must bring its own line end.
    static std::string answer(const std::string& status, size_t length, const std::string& more = "")
    {
        return "HTTP/1.1 " + status + "\r\nConnection: close\r\nContent-Length: " + std::to_string(length) + "\r\n"
            + more + "\r\n";
    }

    // `how` is the server's reaction when the client requests only the rest of the file.
    void serveFile(int peer, const std::string& how, size_t from)
    {
        const auto visit = size_t(++visits);
        const bool isRest = from > 0;
        const auto rest = kFile.substr(from);
        // "knows" sends 60,000 bytes from the requested place each time, so the fourth visit
        // brings the last 20,000. "ignores" starts from the beginning each time but gets further:
        // 60,000, 120,000, 180,000, then everything, because substr() stops at the end. In the
        // last branch "tires" and "shortens" answer only the first visit; on later ones nothing is
        // written and the connection just closes, which makes the download fail. When the test
        // sets the count back to 0, the next request is a first visit again, but now asks for the
        // rest.
        if (how == "knows")
            write(peer, answer(isRest ? "206 Partial Content" : "200 OK", rest.size()) + rest.substr(0, kPiece));
        else if (how == "ignores")
            write(peer, answer("200 OK", kFile.size()) + kFile.substr(0, visit * kPiece));
        else if (how == "refuses" && isRest)
            write(peer, answer("416 Range Not Satisfiable", 5) + "never");
        else if (how == "refuses")
            write(peer, answer("200 OK", kFile.size()) + kFile.substr(0, visit == 1 ? kPiece : kFile.size()));
        else if (how == "loses" && isRest)
            write(peer, answer("404 Not Found", 4) + "gone");
        else if (how == "tires" && visit == 1 && isRest)
            write(peer, answer("206 Partial Content", rest.size()) + rest);
        else if (how == "shortens" && isRest && visit == 1)
            write(peer, answer("416 Range Not Satisfiable", 5) + "never");
        else if (how == "shortens" && !isRest)
            write(peer, answer("200 OK", kFile.size()) + kFile.substr(0, visit == 1 ? kPiece : kFile.size()));
        else if ((how != "tires" && how != "shortens") || visit == 1)
            write(peer, answer("200 OK", kFile.size()) + kFile.substr(0, kPiece));
    }

    void serve(int peer)
    {
        std::string request;
        char data[1024];
        // A request may arrive in several parts, so this reads until the blank line that ends the
        // headers, or until the client hangs up.
        for (ssize_t got; request.find("\r\n\r\n") == request.npos && (got = recv(peer, data, sizeof data, 0)) > 0;)
            request.append(data, size_t(got));
        if (request.empty())
            return; // the client has cancelled the request before sending it
        // Skips the 5 characters of "GET /" and takes everything up to the next blank.
        auto path = request.substr(5, request.find(' ', 5) - 5);
        // The number starts 13 characters further on, and std::stoul stops at the dash:
        // "bytes=60000-" gives 60,000.
        auto range = request.find("Range: bytes=");
        if (path.starts_with("file/"))
            serveFile(peer, path.substr(5), range == request.npos ? 0 : std::stoul(request.substr(range + 13)));
        else if (path == "large")
            write(peer, answer("200 OK", 3'000'000) + std::string(3'000'000, 'x'));
        else if (path == "huge")
            write(peer, answer("200 OK", 500'000'000) + std::string(17 << 20, 'x'));
        else if (path == "empty")
            write(peer, answer("204 No Content", 0));
        else if (path == "broken")
            write(peer, answer("200 OK", 100) + "half");
        else if (path == "moved")
            write(peer, answer("302 Found", 0, "Location: /hello\r\n"));
        else if (path == "thief")
            write(peer, answer("302 Found", 0, "Location: file:///etc/passwd\r\n"));
        else if (path == "stall") {
            write(peer, answer("200 OK", 100) + "first");
            recv(peer, data, sizeof data, 0); // waits until the client closes the connection
        } else if (path == "slow") {
            // The five letters take 1.5 seconds in all, but no pause is longer than 0.3. With a
            // read timeout of 1 second this must still succeed.
            write(peer, answer("200 OK", 5));
            for (int i = 0; i < 5; ++i) {
                std::this_thread::sleep_for(300ms);
                write(peer, "s");
            }
        } else if (path == "hello")
            write(peer, answer("200 OK", 5) + "hello");
        else
            write(peer, answer("404 Not Found", 4) + "gone");
    }

    int m_listener;
    std::thread m_accepting;
    std::vector<std::thread> m_serving;
};

class HttpTest : public testing::Test {
protected:
    HttpRequest* send(const std::string& url)
    {
        auto* request = HttpRequest::create(url, [this](HttpRequest* r, const HttpResponse& response) {
            EXPECT_EQ(std::this_thread::get_id(), mainThread);
            // The URL is the key, so a test can expect only one answer for each URL that it sends
            // through this helper.
            EXPECT_TRUE(answers.emplace(r->getUrl(), response).second) << "answered twice: " << r->getUrl();
        });
        Http::send(request);
        return request;
    }
    // Counts entries in the map, including those that a test adds itself. It gives up after 10
    // seconds, so a lost reply fails instead of hanging.
    void waitFor(size_t count)
    {
        auto end = std::chrono::steady_clock::now() + 10s;
        while (answers.size() < count && std::chrono::steady_clock::now() < end) {
            Http::deliver();
            std::this_thread::yield();
        }
        ASSERT_EQ(answers.size(), count);
    }
    // Runs while the members still exist, because the callbacks made in send() point to this
    // fixture.
    ~HttpTest() override { drainPool(); }

    Server server;
    std::map<std::string, HttpResponse> answers;
    std::thread::id mainThread = std::this_thread::get_id();
};

}

TEST_F(HttpTest, EachRequestReportsItsEndOnce)
{
    struct Case {
        std::string url;
        bool success;
        int status;
        std::string body;
    } cases[] = {
        { server.url + "hello", true, 200, "hello" },
        { server.url + "large", true, 200, std::string(3'000'000, 'x') },
        { server.url + "huge", false, -1, "" },
        { server.url + "empty", true, 204, "" },
        { server.url + "moved", true, 200, "hello" },
        { server.url + "nothing", false, 404, "gone" },
        { server.url + "broken", false, -1, "half" },
        { server.url + "thief", false, -1, "" },
        { "file:///etc/passwd", false, -1, "" },
        { "http://127.0.0.1:1/", false, -1, "" },
        { "", false, -1, "" },
    };
    for (auto& c : cases)
        send(c.url);
    // All requests run at the same time, so their answers may arrive in any order.
    waitFor(std::size(cases));
    // Status -1 stands for a request without a complete, acceptable reply, even if a status line
    // had arrived. "broken" keeps the 4 bytes it received, while "huge" keeps none. "moved" is
    // found under the URL that was asked for, not the one it was led to.
    for (auto& [url, success, status, body] : cases) {
        auto& answer = answers[url];
        EXPECT_EQ(answer.success, success) << url;
        EXPECT_EQ(answer.status, status) << url;
        EXPECT_EQ(answer.body, body) << url;
        EXPECT_EQ(answer.error.empty(), success) << url;
    }
}

TEST_F(HttpTest, ADownloadGoesOnWhereTheLineBroke)
{
    // Visits of 0 means that the number isn't checked. The order of the rows matters: the second
    // "tires" and the second "shortens" continue what the failed download before them left behind.
    struct Case {
        const char* server;
        bool isDownload;
        int status, visits;
    } cases[] = {
        { "knows", true, 200, 4 }, { "knows", false, -1, 1 }, // only downloads are resumed
        { "ignores", true, 200, 4 }, { "refuses", true, 200, 3 }, { "loses", true, 404, 2 }, { "tires", true, -1, 0 },
        { "tires", true, 200, 1 }, // a later request for the same file also resumes the download
        { "shortens", true, -1, 0 }, { "shortens", true, 200, 2 }, // starts again, because the file is now shorter
    };
    Http::setReadTimeout(2);
    for (auto& [how, isDownload, status, visits] : cases) {
        SCOPED_TRACE(how);
        std::optional<HttpResponse> answer;
        auto* request = HttpRequest::create(
            server.url + "file/" + how, [&](HttpRequest*, const HttpResponse& response) { answer = response; });
        server.visits = 0;
        isDownload ? Http::download(request) : Http::send(request);
        float progress = 0;
        while (!answer) {
            // Asked before deliver(), because the request may end there and mustn't be used
            // afterwards.
            progress = std::max(progress, Http::progress(request));
            Http::deliver();
            std::this_thread::yield();
        }
        EXPECT_EQ(answer->status, status);
        EXPECT_EQ(answer->success, status == 200);
        // Prints only the size on failure, since the body is 200,000 bytes of binary data.
        EXPECT_TRUE(!answer->success || answer->body == kFile) << answer->body.size();
        EXPECT_TRUE(visits == 0 || server.visits == visits) << server.visits;
        EXPECT_TRUE(isDownload || progress == 0);
        EXPECT_TRUE(how != std::string("refuses") || progress > 0) << "it waits a second before it begins anew";
    }
    Http::setReadTimeout(30);
}

TEST_F(HttpTest, OnlySilenceTimesOut)
{
    // "stall" sends 5 of 100 bytes and then falls silent for longer than this second, so it fails.
    Http::setReadTimeout(1);
    send(server.url + "stall");
    send(server.url + "slow");
    waitFor(2);
    Http::setReadTimeout(30);
    EXPECT_EQ(answers[server.url + "stall"].status, -1);
    EXPECT_EQ(answers[server.url + "slow"].body, "sssss");
}

TEST_F(HttpTest, CancelledRequestsStaySilent)
{
    auto* cancelled = send(server.url + "hello");
    auto* stalled = send(server.url + "stall");
    // A callback cancels another request, whose reply may have arrived at the same time.
    Ref<HttpRequest> other;
    auto* first = HttpRequest::create(server.url + "moved", [&](HttpRequest*, const HttpResponse&) {
        // Creates an empty entry, just so that waitFor() counts this callback.
        answers["first"];
        Http::cancel(other);
        Http::send(HttpRequest::create(
            server.url + "hello", [&](HttpRequest*, const HttpResponse& response) { answers["next"] = response; }));
    });
    Http::cancel(cancelled);
    Http::send(first);
    Http::send(first); // ignored, because the request is already running
    // The callback above holds a reference to this variable, so it sees the request although it is
    // assigned only now. No callback can run before waitFor() calls deliver().
    other = send(server.url + "stall");
    Http::cancel(stalled);
    Http::cancel(stalled);
    // Only "first" and "next" may appear. An answer from a cancelled request would add an entry
    // under its URL.
    waitFor(2);
    EXPECT_EQ(answers["next"].body, "hello");
    // Releases what the pool still holds, so that the count below shows only the reference in
    // `other`.
    drainPool();
    EXPECT_EQ(other->retainCount(), 1) << "nobody holds a request that has ended";
}

TEST_F(HttpTest, ACancelledNameLookupBlocksNothing)
{
    auto* lost = send("http://far.away/");
    std::this_thread::sleep_for(100ms); // waits until the look-up of the name has begun
    Http::cancel(lost);
    send(server.url + "hello");
    waitFor(1); // this reply must arrive although the cancelled look-up is still running
}

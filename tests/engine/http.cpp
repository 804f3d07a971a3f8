#include "engine/http/http.h"

#include <arpa/inet.h>
#include <chrono>
#include <gtest/gtest.h>
#include <map>
#include <netdb.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <vector>

using namespace engine;
using namespace std::chrono_literals;

// In the system's place: no name server answers.
extern "C" int getaddrinfo(const char*, const char*, const addrinfo*, addrinfo**)
{
    std::this_thread::sleep_for(3s);
    return EAI_AGAIN;
}

namespace {

// A server on a free port of this machine that misbehaves on order. Each connection has a thread of its own.
class Server {
public:
    Server()
        : m_listener(socket(AF_INET, SOCK_STREAM, 0))
    {
        sockaddr_in address { AF_INET, 0, { htonl(INADDR_LOOPBACK) }, {} };
        socklen_t size = sizeof address;
        if (bind(m_listener, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(m_listener, 16) != 0)
            throw std::runtime_error("No port");
        getsockname(m_listener, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + '/';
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
        shutdown(m_listener, SHUT_RDWR);
        m_accepting.join();
        for (auto& thread : m_serving)
            thread.join();
        close(m_listener);
    }

    std::string url;

private:
    static void write(int peer, const std::string& text) { send(peer, text.data(), text.size(), MSG_NOSIGNAL); }
    static std::string answer(const std::string& status, size_t length, const std::string& more = "")
    {
        return "HTTP/1.1 " + status + "\r\nConnection: close\r\nContent-Length: " + std::to_string(length) + "\r\n"
            + more + "\r\n";
    }

    void serve(int peer)
    {
        std::string request;
        char data[1024];
        for (ssize_t got; request.find("\r\n\r\n") == request.npos && (got = recv(peer, data, sizeof data, 0)) > 0;)
            request.append(data, size_t(got));
        if (request.empty())
            return; // cancelled before it asked
        auto path = request.substr(5, request.find(' ', 5) - 5);
        if (path == "large")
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
            recv(peer, data, sizeof data, 0); // until the client leaves
        } else if (path == "slow") {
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
            EXPECT_TRUE(answers.emplace(r->getUrl(), response).second) << "answered twice: " << r->getUrl();
        });
        Http::send(request);
        return request;
    }
    void waitFor(size_t count)
    {
        auto end = std::chrono::steady_clock::now() + 10s;
        while (answers.size() < count && std::chrono::steady_clock::now() < end) {
            Http::deliver();
            std::this_thread::yield();
        }
        ASSERT_EQ(answers.size(), count);
    }
    ~HttpTest() override { drainPool(); }

    Server server;
    std::map<std::string, HttpResponse> answers;
    std::thread::id mainThread = std::this_thread::get_id();
};

}

TEST_F(HttpTest, EveryEndIsToldOnce)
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
    waitFor(std::size(cases));
    for (auto& [url, success, status, body] : cases) {
        auto& answer = answers[url];
        EXPECT_EQ(answer.success, success) << url;
        EXPECT_EQ(answer.status, status) << url;
        EXPECT_EQ(answer.body, body) << url;
        EXPECT_EQ(answer.error.empty(), success) << url;
    }
}

TEST_F(HttpTest, OnlySilenceTimesOut)
{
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
    // One answer cancels another that may have arrived with it.
    Ref<HttpRequest> other;
    auto* first = HttpRequest::create(server.url + "moved", [&](HttpRequest*, const HttpResponse&) {
        answers["first"];
        Http::cancel(other);
        Http::send(HttpRequest::create(
            server.url + "hello", [&](HttpRequest*, const HttpResponse& response) { answers["next"] = response; }));
    });
    Http::cancel(cancelled);
    Http::send(first);
    Http::send(first); // runs already
    other = send(server.url + "stall");
    Http::cancel(stalled);
    Http::cancel(stalled);
    waitFor(2);
    EXPECT_EQ(answers["next"].body, "hello");
    drainPool();
    EXPECT_EQ(other->retainCount(), 1) << "nobody holds a request that has ended";
}

TEST_F(HttpTest, NobodyWaitsForALookUpThatIsNoLongerWanted)
{
    auto start = std::chrono::steady_clock::now();
    auto* lost = send("http://far.away/");
    std::this_thread::sleep_for(100ms); // by then it has begun
    Http::cancel(lost);
    send(server.url + "hello");
    waitFor(1);
    EXPECT_LT(std::chrono::steady_clock::now() - start, 2s);
}

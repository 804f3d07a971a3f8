#include "engine/http/http.h"

#include "engine/app/main_queue.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <curl/curl.h>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

namespace {

// What the worker thread holds of a request: values only, since objects belong to the main thread.
struct Transfer {
    int id = 0;
    std::string url;
    int connectTimeout = 0, readTimeout = 0; // seconds
    CURL* easy = nullptr;
    char error[CURL_ERROR_SIZE] = "";
    bool headEnded = false; // else the connection broke before, which the library takes for an empty answer
    HttpResponse response;
    std::chrono::steady_clock::time_point lastByte; // or when the connection stood; 0 before
    size_t before = 0; // bytes of the answer that earlier attempts have brought
    int fruitless = 0; // attempts in a row that brought none
};

constexpr size_t kLargestBody = 16 << 20;
constexpr size_t kWorthKeeping = 16 << 10; // bytes; what asks for something to be done has a shorter answer
constexpr int kFruitlessAttempts = 3;

size_t receive(char* data, size_t size, size_t count, void* to)
{
    auto& transfer = *static_cast<Transfer*>(to);
    if (transfer.response.body.size() + size * count > kLargestBody) {
        transfer.response.body = {};
        return 0; // which ends it as an error
    }
    transfer.response.body.append(data, size * count);
    transfer.lastByte = std::chrono::steady_clock::now();
    return size * count;
}

size_t receiveHead(char* data, size_t size, size_t count, void* to)
{
    auto& transfer = *static_cast<Transfer*>(to);
    std::string_view line(data, size * count);
    bool isEmpty = line == "\r\n" || line == "\n";
    if (isEmpty || line.starts_with("HTTP/"))
        transfer.headEnded = isEmpty;
    transfer.lastByte = std::chrono::steady_clock::now();
    return line.size();
}

// The worker thread with its transfers.
class Worker {
public:
    Worker()
    {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        m_multi = curl_multi_init();
        m_thread = std::thread([this] { run(); });
    }
    ~Worker()
    {
        m_stopping = true;
        curl_multi_wakeup(m_multi);
        m_thread.join();
        curl_multi_cleanup(m_multi);
    }

    void add(Transfer transfer)
    {
        ++m_busy;
        std::lock_guard lock(m_mutex);
        m_added.push_back(std::move(transfer));
        curl_multi_wakeup(m_multi);
    }
    void cancel(int id)
    {
        std::lock_guard lock(m_mutex);
        m_cancelled.push_back(id);
        curl_multi_wakeup(m_multi);
    }
    std::vector<Transfer> takeFinished()
    {
        std::lock_guard lock(m_mutex);
        return std::exchange(m_finished, {});
    }
    bool isBusy() const { return m_busy > 0; }

private:
    using Running = std::vector<std::unique_ptr<Transfer>>;

    void run()
    {
        while (!m_stopping) {
            takeOrders();
            int running = 0;
            curl_multi_perform(m_multi, &running);
            int left = 0;
            while (auto* message = curl_multi_info_read(m_multi, &left))
                if (message->msg == CURLMSG_DONE)
                    finish(message->easy_handle, message->data.result);
            endSilentOnes();
            curl_multi_poll(m_multi, nullptr, 0, m_running.empty() ? 60'000 : 100, nullptr);
        }
        while (!m_running.empty())
            close(m_running.begin());
    }

    void takeOrders()
    {
        std::vector<Transfer> added;
        std::vector<int> cancelled;
        {
            std::lock_guard lock(m_mutex);
            added.swap(m_added);
            cancelled.swap(m_cancelled);
        }
        for (auto& transfer : added)
            start(std::make_unique<Transfer>(std::move(transfer)));
        for (int id : cancelled) {
            auto found = std::ranges::find(m_running, id, [](auto& transfer) { return transfer->id; });
            if (found != m_running.end())
                close(found);
        }
    }

    void start(std::unique_ptr<Transfer> transfer)
    {
        auto* easy = transfer->easy = curl_easy_init();
        curl_easy_setopt(easy, CURLOPT_URL, transfer->url.c_str());
        curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 10L);
        curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L); // a look-up can't be stopped, but left behind
        curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT, long(transfer->connectTimeout));
        curl_easy_setopt(easy, CURLOPT_RESUME_FROM_LARGE, curl_off_t(transfer->before));
        curl_easy_setopt(easy, CURLOPT_FAILONERROR, long(transfer->before > 0)); // no page goes behind half a file
        curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, transfer->error);
        curl_easy_setopt(easy, CURLOPT_HEADERFUNCTION, receiveHead);
        curl_easy_setopt(easy, CURLOPT_HEADERDATA, transfer.get());
        curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, receive);
        curl_easy_setopt(easy, CURLOPT_WRITEDATA, transfer.get());
        curl_multi_add_handle(m_multi, easy);
        m_running.push_back(std::move(transfer));
    }

    // The library's own limit looks at the mean speed of the last seconds, which comes late.
    void endSilentOnes()
    {
        auto now = std::chrono::steady_clock::now();
        std::vector<CURL*> silent;
        for (auto& transfer : m_running) {
            curl_off_t connected = 0;
            curl_easy_getinfo(transfer->easy, CURLINFO_PRETRANSFER_TIME_T, &connected);
            if (connected && transfer->lastByte == decltype(now)())
                transfer->lastByte = now;
            if (connected && now - transfer->lastByte >= std::chrono::seconds(transfer->readTimeout))
                silent.push_back(transfer->easy);
        }
        for (auto* easy : silent)
            finish(easy, CURLE_OPERATION_TIMEDOUT);
    }

    // Of a large answer that broke off only the rest is asked for: on a slow line the whole might never come.
    bool goOn(Running::iterator broken, CURLcode result)
    {
        constexpr std::array kFinal { CURLE_OK, CURLE_WRITE_ERROR, CURLE_RANGE_ERROR, CURLE_HTTP_RETURNED_ERROR };
        auto& transfer = **broken;
        auto size = transfer.response.body.size();
        if (size < kWorthKeeping || std::ranges::find(kFinal, result) != kFinal.end())
            return false;
        transfer.fruitless = size > std::exchange(transfer.before, size) ? 0 : transfer.fruitless + 1;
        if (transfer.fruitless == kFruitlessAttempts)
            return false;
        auto rest = std::make_unique<Transfer>(std::move(transfer));
        rest->headEnded = false;
        rest->lastByte = {};
        ++m_busy;
        close(broken);
        start(std::move(rest));
        return true;
    }

    void finish(CURL* easy, CURLcode result)
    {
        auto found = std::ranges::find(m_running, easy, [](auto& transfer) { return transfer->easy; });
        if (goOn(found, result))
            return;
        auto& transfer = **found;
        auto& response = transfer.response;
        if (result == CURLE_OK && !transfer.headEnded)
            result = CURLE_GOT_NOTHING;
        if (result == CURLE_OK) {
            long status = 0;
            curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
            response.status = int(status);
            response.success = status >= 200 && status < 300;
            if (!response.success)
                response.error = "The server answered " + std::to_string(status);
        } else
            response.error = *transfer.error ? transfer.error : curl_easy_strerror(result);
        {
            std::lock_guard lock(m_mutex);
            m_finished.push_back(std::move(transfer));
        }
        close(found);
    }

    void close(Running::iterator transfer)
    {
        curl_multi_remove_handle(m_multi, (*transfer)->easy);
        curl_easy_cleanup((*transfer)->easy);
        m_running.erase(transfer);
        --m_busy;
    }

    CURLM* m_multi;
    Running m_running; // the thread's own
    std::mutex m_mutex; // guards the three lists
    std::vector<Transfer> m_added, m_finished;
    std::vector<int> m_cancelled;
    std::atomic<int> m_busy = 0;
    std::atomic<bool> m_stopping = false;
    std::thread m_thread;
};

Worker& worker()
{
    static Worker http; // ends its thread at process exit, before the libraries under it are gone
    static bool announced = (addBackgroundWork([] { return http.isBusy(); }), true);
    (void)announced;
    return http;
}

struct Sent {
    int id;
    Ref<HttpRequest> request;
};

// The main thread's side: who is to be answered.
struct Client {
    std::vector<Sent> sent;
    int lastId = 0;
    int connectTimeout = 10, readTimeout = 30;
};

Client& client()
{
    static auto* http = new Client; // its callbacks may hold nodes
    return *http;
}

}

HttpRequest* HttpRequest::create(const std::string& url, const Done& done, const std::string& tag)
{
    return make<HttpRequest>(url, done, tag);
}

bool HttpRequest::init(const std::string& url, const Done& done, const std::string& tag)
{
    m_url = url;
    m_done = done;
    m_tag = tag;
    return true;
}

void Http::setConnectTimeout(int seconds)
{
    client().connectTimeout = std::max(seconds, 1);
}

void Http::setReadTimeout(int seconds)
{
    client().readTimeout = std::max(seconds, 1);
}

void Http::send(HttpRequest* request)
{
    auto& http = client();
    if (!request
        || std::ranges::find(http.sent, request, [](auto& sent) { return sent.request.get(); }) != http.sent.end())
        return;
    Transfer transfer;
    transfer.id = ++http.lastId;
    transfer.url = request->getUrl();
    transfer.connectTimeout = http.connectTimeout;
    transfer.readTimeout = http.readTimeout;
    http.sent.push_back({ transfer.id, request });
    worker().add(std::move(transfer));
}

void Http::cancel(HttpRequest* request)
{
    auto& sent = client().sent;
    auto found = std::ranges::find(sent, request, [](auto& one) { return one.request.get(); });
    if (found == sent.end())
        return;
    auto ended = *found; // the callback's target may go with it
    sent.erase(found);
    worker().cancel(ended.id);
}

void Http::deliver()
{
    auto& sent = client().sent;
    if (sent.empty())
        return;
    for (auto& answer : worker().takeFinished()) {
        auto found = std::ranges::find(sent, answer.id, &Sent::id);
        if (found == sent.end())
            continue; // cancelled
        auto ended = *found;
        sent.erase(found);
        ended.request->getDone()(ended.request, answer.response);
    }
}

}

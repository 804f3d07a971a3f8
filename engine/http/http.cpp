#include "engine/http/http.h"

#include "engine/app/main_queue.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <curl/curl.h>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

namespace {

constexpr size_t kLargestBody = 16 << 20;
// The wait before the next attempt if the last one received no new bytes.
constexpr auto kPause = std::chrono::seconds(1);
enum Status { kWhole = 200, kRest = 206, kNoSuchRest = 416 };

using Time = std::chrono::steady_clock::time_point;

// What the worker thread needs to know about a request. The HttpRequest itself may be used only by the main thread.
struct Transfer {
    int id = 0;
    std::string url;
    std::chrono::seconds connectTimeout {}, readTimeout {};
    std::shared_ptr<std::atomic<float>> progress; // only for downloads

    // The current attempt.
    CURL* easy = nullptr; // null between attempts
    char error[CURL_ERROR_SIZE] = "";
    // Whether the reply's whole header has arrived. If not, curl may report success with an empty reply, although the
    // connection broke.
    bool headEnded = false;
    HttpResponse response;
    Time lastByte; // when the last byte arrived, or the connection was made; 0 before that

    // Kept from one attempt to the next.
    std::string begun; // the beginning of the file, as far as it was received
    size_t most = 0; // the largest size of `begun` so far, in bytes
    Time gained; // the time of the last increase of `most`
    Time next; // the earliest time of the next attempt

    long status() const // status code of the reply; 0 if there's none yet
    {
        long status = 0;
        if (headEnded)
            curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
        return status;
    }
    // How many bytes of the file the reply leaves out, because they were received before.
    size_t bytesBefore() const { return status() == kRest ? begun.size() : 0; }
};

void showProgress(const Transfer& transfer)
{
    curl_off_t length = 0;
    curl_easy_getinfo(transfer.easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    if (auto before = transfer.bytesBefore(); length > 0)
        *transfer.progress = float(before + transfer.response.body.size()) / float(before + size_t(length));
}

size_t receive(char* data, size_t size, size_t count, void* to)
{
    auto& transfer = *static_cast<Transfer*>(to);
    auto& body = transfer.response.body;
    if (transfer.bytesBefore() + body.size() + size * count > kLargestBody) {
        body = {};
        return 0; // which ends the transfer with an error
    }
    body.append(data, size * count);
    transfer.lastByte = std::chrono::steady_clock::now();
    if (transfer.progress)
        showProgress(transfer);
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

struct Answer {
    int id;
    HttpResponse response;
};

// Runs the transfers on a thread of its own.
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
    std::vector<Answer> takeFinished()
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
            for (auto& transfer : m_running)
                if (!transfer->easy && std::chrono::steady_clock::now() >= transfer->next)
                    start(*transfer);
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
        for (auto& transfer : added) {
            if (transfer.progress && transfer.url == m_failedDownload.url) {
                transfer.begun = std::exchange(m_failedDownload.begun, {});
                transfer.most = transfer.begun.size();
            }
            m_running.push_back(std::make_unique<Transfer>(std::move(transfer)));
        }
        for (int id : cancelled) {
            auto found = std::ranges::find(m_running, id, [](auto& transfer) { return transfer->id; });
            if (found != m_running.end())
                close(found);
        }
    }

    void start(Transfer& transfer)
    {
        auto* easy = transfer.easy = curl_easy_init();
        curl_easy_setopt(easy, CURLOPT_URL, transfer.url.c_str());
        curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 10L);
        curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
        // Lets the process end without waiting for a name look-up, which can't be stopped.
        curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);
        curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT, long(transfer.connectTimeout.count()));
        if (!transfer.begun.empty())
            curl_easy_setopt(easy, CURLOPT_RANGE, (std::to_string(transfer.begun.size()) + '-').c_str());
        curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, transfer.error);
        curl_easy_setopt(easy, CURLOPT_HEADERFUNCTION, receiveHead);
        curl_easy_setopt(easy, CURLOPT_HEADERDATA, &transfer);
        curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, receive);
        curl_easy_setopt(easy, CURLOPT_WRITEDATA, &transfer);
        curl_multi_add_handle(m_multi, easy);
    }

    // Enforces the read timeout. curl's own limit uses the average speed of the last seconds, so it reacts late.
    void endSilentOnes()
    {
        auto now = std::chrono::steady_clock::now();
        std::vector<CURL*> silent;
        for (auto& transfer : m_running) {
            curl_off_t connected = 0;
            if (transfer->easy)
                curl_easy_getinfo(transfer->easy, CURLINFO_PRETRANSFER_TIME_T, &connected);
            if (connected && transfer->lastByte == Time())
                transfer->lastByte = now;
            if (connected && now - transfer->lastByte >= transfer->readTimeout)
                silent.push_back(transfer->easy);
        }
        for (auto* easy : silent)
            finish(easy, CURLE_OPERATION_TIMEDOUT);
    }

    // Returns whether a download that broke off should be tried again. Stores what was received, so that the next
    // attempt can request only the rest of the file. If the server refuses that or sends the whole file instead, the
    // download starts from the beginning.
    static bool goesOn(Transfer& transfer, CURLcode result)
    {
        const auto status = transfer.status();
        auto& body = transfer.response.body;
        const bool isGone = status == kNoSuchRest && !transfer.begun.empty();
        if (!transfer.progress || result == CURLE_WRITE_ERROR || (result == CURLE_OK && !isGone))
            return false;
        if (status == kWhole || isGone)
            transfer.begun.clear();
        if (status == kWhole || status == kRest)
            transfer.begun += body;
        const auto now = std::chrono::steady_clock::now();
        if (transfer.begun.size() > transfer.most) {
            transfer.most = transfer.begun.size();
            transfer.gained = now;
        } else
            transfer.next = now + kPause;
        return isGone || (transfer.most > 0 && now - transfer.gained < transfer.readTimeout);
    }

    void finish(CURL* easy, CURLcode result)
    {
        auto found = std::ranges::find(m_running, easy, [](auto& transfer) { return transfer->easy; });
        auto& transfer = **found;
        auto& response = transfer.response;
        if (result == CURLE_OK && !transfer.headEnded)
            result = CURLE_GOT_NOTHING;
        if (goesOn(transfer, result)) {
            end(transfer);
            response.body.clear();
            transfer.headEnded = false;
            transfer.lastByte = {};
            return;
        }
        if (result == CURLE_OK) {
            response.status = int(transfer.status());
            response.success = response.status >= 200 && response.status < 300;
            if (response.status == kRest) {
                response.body.insert(0, transfer.begun);
                response.status = kWhole;
            }
            if (!response.success)
                response.error = "The server answered " + std::to_string(response.status);
        } else
            response.error = *transfer.error ? transfer.error : curl_easy_strerror(result);
        if (transfer.progress && !response.success)
            m_failedDownload = { transfer.url, std::move(transfer.begun) };
        {
            std::lock_guard lock(m_mutex);
            m_finished.push_back({ transfer.id, std::move(response) });
        }
        close(found);
    }

    void end(Transfer& transfer) // ends only the current attempt
    {
        if (!transfer.easy)
            return;
        curl_multi_remove_handle(m_multi, transfer.easy);
        curl_easy_cleanup(std::exchange(transfer.easy, nullptr));
    }

    void close(Running::iterator transfer)
    {
        end(**transfer);
        m_running.erase(transfer);
        --m_busy;
    }

    CURLM* m_multi;
    // Used by the worker thread only.
    Running m_running;
    struct {
        std::string url, begun;
    } m_failedDownload; // the last download that failed; a new request for its URL continues from there

    std::mutex m_mutex; // guards the next three lists
    std::vector<Transfer> m_added;
    std::vector<Answer> m_finished;
    std::vector<int> m_cancelled;
    std::atomic<int> m_busy = 0;
    std::atomic<bool> m_stopping = false;
    std::thread m_thread;
};

Worker& worker()
{
    static Worker http; // ends its thread at process exit, before the libraries that it uses are unloaded
    static bool announced = (addBackgroundWork([] { return http.isBusy(); }), true);
    (void)announced;
    return http;
}

struct Sent {
    int id;
    Ref<HttpRequest> request;
    std::shared_ptr<std::atomic<float>> progress;
};

// The requests that wait for a reply. Used only by the main thread, which passes the work on to the `Worker`.
struct Client {
    std::vector<Sent> sent;
    int lastId = 0;
    std::chrono::seconds connectTimeout { 10 }, readTimeout { 30 };

    std::vector<Sent>::iterator find(const HttpRequest* request)
    {
        return std::ranges::find(sent, request, [](auto& one) { return one.request.get(); });
    }
    void send(HttpRequest* request, std::shared_ptr<std::atomic<float>> progress)
    {
        if (!request || find(request) != sent.end())
            return;
        Transfer transfer;
        transfer.id = ++lastId;
        transfer.url = request->getUrl();
        transfer.connectTimeout = connectTimeout;
        transfer.readTimeout = readTimeout;
        transfer.progress = progress;
        sent.push_back({ transfer.id, request, std::move(progress) });
        worker().add(std::move(transfer));
    }
};

Client& client()
{
    static auto* http = new Client; // never destroyed, since a pending callback may hold nodes at process exit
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
    client().connectTimeout = std::chrono::seconds(std::max(seconds, 1));
}

void Http::setReadTimeout(int seconds)
{
    client().readTimeout = std::chrono::seconds(std::max(seconds, 1));
}

void Http::send(HttpRequest* request)
{
    client().send(request, nullptr);
}

void Http::download(HttpRequest* request)
{
    client().send(request, std::make_shared<std::atomic<float>>(0.f));
}

float Http::progress(const HttpRequest* request)
{
    auto sent = client().find(request);
    return sent != client().sent.end() && sent->progress ? sent->progress->load() : 0;
}

void Http::cancel(HttpRequest* request)
{
    auto found = client().find(request);
    if (found == client().sent.end())
        return;
    auto ended = *found; // a copy, so that no destructor runs while `erase` changes the list
    client().sent.erase(found);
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
            continue; // the request was cancelled
        auto ended = *found;
        sent.erase(found);
        ended.request->getDone()(ended.request, answer.response);
    }
}

}

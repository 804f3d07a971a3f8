#include "engine/app/main_queue.h"

#include <algorithm>
#include <chrono>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

namespace {
struct Queue {
    std::mutex mutex;
    std::vector<std::function<void()>> posted;
    std::vector<std::function<bool()>> work; // used only on the main thread
};
Queue& queue()
{
    static auto* all = new Queue; // never destroyed, since threads may still post at process exit
    return *all;
}

bool isWorking()
{
    return std::ranges::any_of(queue().work, [](auto& busy) { return busy(); });
}
}

void runOnMain(std::function<void()> function)
{
    if (!function)
        return;
    std::lock_guard lock(queue().mutex);
    queue().posted.push_back(std::move(function));
}

void runPosted()
{
    std::vector<std::function<void()>> round;
    {
        std::lock_guard lock(queue().mutex);
        round.swap(queue().posted);
    }
    for (auto& function : round)
        function();
}

void addBackgroundWork(std::function<bool()> busy)
{
    queue().work.push_back(std::move(busy));
}

void waitForBackgroundWork()
{
    using namespace std::chrono;
    auto end = steady_clock::now() + seconds(2);
    // Checked twice: a thread may hand its work to another that has already reported being idle.
    while ((isWorking() || isWorking()) && steady_clock::now() < end)
        std::this_thread::sleep_for(microseconds(100));
}

}

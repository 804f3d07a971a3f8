#include "Framework/LateNews.h"

#include "engine/base/clock.h"
#include "Framework/ComingBack.h"

#include <map>
#include <set>
#include <utility>

static constexpr double kLongestWait = 3; // seconds
static std::set<unsigned> heard; // since the last request
static std::map<unsigned, double> awaited; // since when

void awaitNews(ServerCommand news)
{
    if (!heard.contains(news))
        awaited[news] = engine::Clock::seconds();
}

bool areNewsAwaited(ServerCommand news)
{
    return awaited.contains(news);
}

void expectNothingYet()
{
    heard.clear();
}

void newsCame(unsigned command)
{
    heard.insert(command);
    awaited.erase(command);
}

void showLateNews()
{
    static std::map<unsigned, double> shown;
    const double now = engine::Clock::seconds();
    std::erase_if(awaited, [now](auto& news) { return now < news.second || now - news.second > kLongestWait; });
    if (std::exchange(shown, awaited) != awaited)
        refreshScreens();
}

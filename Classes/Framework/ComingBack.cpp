/*
 * Puts the game back in order after a reconnect. `loseAnswers` gives up the requests still open
 * and runs the actions stored by `onAnswersLost`. `reopenScreens` then tells the listeners of
 * kBackInGame, which also repeats the questions of `askAsOpened`, and refreshes the screens found
 * in the running scene.
 */
#include "Framework/ComingBack.h"

#include "engine/app/director.h"
#include "Framework/ZQView.h"
#include "network/commands/DataPacketHandler.h"
#include "network/DataPacketCache.h"

#include <map>
#include <string>

using namespace engine;

// By the place that has said it: features are added anew when their data is.
static auto& allThatTakeBack()
{
    static std::map<std::pair<std::string, unsigned>, std::function<void()>> all;
    return all;
}

void onAnswersLost(std::function<void()> takeBack, std::source_location line)
{
    // Running the same line again replaces its action instead of adding a second one. Two calls on
    // one source line would share a key, and the later would win.
    allThatTakeBack()[{ line.file_name(), line.line() }] = std::move(takeBack);
}

void askAsOpened(SceneOwnerBase& screen, const Deed<>& question, std::source_location line)
{
    auto ask = question.on(&screen.asOwner());
    screen.listen(
        { kBackInGame }, [ask] { ask(); }, line);
    ask();
}

void loseAnswers()
{
    DataPacketCache::Instance()->loseAnswers();
    for (auto& [place, takeBack] : allThatTakeBack())
        takeBack();
}

static void gatherScreens(Node& node, std::vector<WeakRef<ZQView>>& screens)
{
    if (auto* screen = as<ZQView>(&node))
        screens.emplace_back(screen);
    for (auto& child : node.getChildren())
        gatherScreens(*child, screens);
}

// A screen may make another one anew, or close it.
void reopenScreens()
{
    DataPacketHandler::Instance()->tellListeners(kBackInGame);
    // Gathered only after the listeners have run, so screens they opened are included. The
    // references are weak because one refresh may destroy a screen further down the list.
    std::vector<WeakRef<ZQView>> screens;
    if (auto* scene = Director::get().getRunningScene())
        gatherScreens(*scene, screens);
    for (auto& screen : screens)
        if (Ref<ZQView> open = screen.get(); open && open->isRunning())
            open->refresh();
}

/*
 * Taps through a story popup in simulated time. readUntil gives Walk::until a check that runs
 * before each frame: it looks up the story afresh, taps an answer or a speech, and names an
 * obstacle until the caller's condition holds. readStory runs this loop until one story has ended,
 * and tellStory only opens a story.
 */
#include "walk/story_reader.h"

#include "engine/ui/control.h"
#include "engine/ui/menu.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "story/StoryScene.h"
#include "story/StoryStage.h"
#include "walk/visible_nodes.h"
#include "walk/walk.h"

#include <algorithm>

using namespace engine;

namespace walk {

namespace {

constexpr double kLongestReading = 300; // seconds

std::vector<Node*> onStage(Node& story, bool (*isWanted)(Node*))
{
    std::vector<Node*> found;
    for (auto* stage : visibleBelow(story))
        if (as<StoryStage>(stage))
            std::ranges::copy_if(visibleBelow(*stage), std::back_inserter(found), isWanted);
    return found;
}

bool isChoice(Node* node)
{
    return as<MenuItem>(node) ? node->getTag() >= 0 : as<Control>(node) && node->getName() == "button";
}

bool isSpeech(Node* node)
{
    return node->getName() == "speech";
}

void tapOn(Walk& walk, Node& node)
{
    walk.finger.press(middleOf(node));
    walk.finger.release();
}

struct Closer : IStoryListener {
    void onStoryCompleted(STORY_COMPLETE_TYPE, bool) override { CGame::Instance()->ClosePopup(kStoryView); }
};

}

void readUntil(Walk& walk, const std::function<bool()>& hasArrived)
{
    size_t answers = 0;
    walk.until(
        [&] {
            // Comes before the search for the story, because a story that has just closed must
            // count as arrival, not as a missing story.
            if (hasArrived())
                return "";
            Ref story = as<Node>(openView(kStoryView));
            if (!story)
                return "no story is playing";
            if (!onStage(*story, isChoice).empty()) {
                walk.wait(2 * StoryAniEntity::kAniTime); // waits for the answers and their text to appear
                if (hasArrived())
                    return "";
                // Searches again, because the wait has played frames and the earlier answers may
                // be gone. The count wraps around: at the third question, with two choices, 2 % 2
                // taps the first.
                if (auto choices = onStage(*story, isChoice); !choices.empty())
                    tapOn(walk, *choices[answers++ % choices.size()]);
                walk.wait(0.4); // a second tap now would count as another answer
            } else if (auto speeches = onStage(*story, isSpeech); !speeches.empty()) {
                tapOn(walk, *speeches[0]);
            }
            return "the story is still playing";
        },
        kLongestReading);
}

void readStory(Walk& walk)
{
    walk.until([] { return openView(kStoryView) ? "" : "no story is playing"; });
    // Holds on to this one story, so that its state can still be asked for after the popup has
    // closed.
    Ref story = as<Node>(openView(kStoryView));
    readUntil(walk, [&] { return !story->isRunning(); });
}

void tellStory(int number)
{
    // Static, because the listener is called when the story ends, after this function has
    // returned.
    static Closer closer;
    StoryScene::setCanSkip(true);
    StoryScene::setGotoSceneID(number);
    StoryScene::setStoryListener(&closer, kBeforeBattle);
    CGame::Instance()->ShowPopup(kStoryView);
}

}

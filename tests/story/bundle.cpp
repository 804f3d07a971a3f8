// The stories that are part of the bundle.

#include "Base/ZQStringTool.h"
#include "engine/text/label.h"
#include "Extensions/ZQText.h"
#include "ModelManager/affection/EmotionManager.h"
#include "story/ScenexmlManager.h"
#include "tests/paths.h"
#include "tests/story/story_test.h"

#include <filesystem>
#include <set>

using namespace engine;

namespace {

std::vector<int> bundledStories()
{
    // The number is read from the file's name: of "scene_12.bin" the part "12.bin" is left, and
    // stoi stops at the dot. It throws for a name without a number there. The order of the files
    // is unspecified, so nothing may depend on it.
    std::vector<int> numbers;
    for (auto& file : std::filesystem::directory_iterator(bundlePath() + "/story"))
        numbers.push_back(std::stoi(file.path().filename().string().substr(strlen("scene_"))));
    return numbers;
}

}

TEST_F(StoryTest, EveryStoryOfTheBundleEndsByTappingAlone)
{
    EmotionManager::Instance()->setcurGeneralID(95);
    for (int number : bundledStories()) {
        tell(number);
        // A story that gets stuck ends the whole test, whereas a wrong ending is noted and the
        // next story still gets its turn.
        ASSERT_TRUE(play("read; wait 0.3")) << number;
        EXPECT_EQ(ends, Ends { kTold }) << number;
    }
}

// Reads the stories' files instead of playing them, to find the speeches after every answer.
TEST_F(StoryTest, EverySpeechOfTheBundleFitsItsBox)
{
    std::set<int> kinds;
    auto check = [](const STORY_MSG_PARAM& msg) {
        auto said = ZQStringTool::Replace(msg.text, "%todayitem%", "Friendship Band"); // the gift with the longest name
        auto* label = Label::create(said, msg.fontName, 30, { 510, 0 });
        // Rich text is measured by its own class, because a plain label would count the markup as
        // letters. Both get the same width of 510.
        auto* text = msg.rich ? as<Node>(ZQText::Create(said, 510, 30, 0)) : label;
        EXPECT_LT(text->getContentSize().height, 155) << msg.text;
    };
    for (int number : bundledStories()) {
        ScenexmlManager script;
        ASSERT_TRUE(script.loadXML(format("story/scene_%d.bin", number)));
        // The loop ends at the first position without a step, for which getStepById returns null.
        for (int position = 0; auto* step = script.getStepById(position); ++position) {
            kinds.insert(step->kind());
            std::visit(
                [&](auto& body) {
                    // This is decided at compile time for each kind of step, so a new kind with a
                    // field named msg is checked without a change here.
                    if constexpr (requires { body.msg; })
                        check(body.msg);
                },
                step->body);
        }
    }
    EXPECT_EQ(kinds.size(), std::variant_size_v<StoryStepParam::Body>) << "all kinds of steps are in use";
}

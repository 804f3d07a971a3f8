// Tests the screen that plays stories: how a story ends, who is notified of its end, and what all kinds of steps have
// in common.

#include "ModelManager/trade/ShopManager.h"
#include "tests/story/story_test.h"

using namespace engine;

TEST_F(StoryTest, AScriptThatCannotBePlayedEndsAllTheSame)
{
    auto whole = bytesOf({ say("Never read") });
    // Eight zero bytes stand for the header's two numbers and two empty texts, and the count of
    // steps follows. The length 2 has to be given because the count may contain zero bytes, at
    // which a C string would end.
    auto announcing = [](const char* count) { return std::string(8, '\0') + std::string(count, 2); };
    // A missing last byte and a count of zero are failures. The count 0xffff has no steps behind
    // it, yet it is told as an ordinary end, like a script whose only step is unknown.
    const std::pair<std::string, bool> cases[] = { { "", kFailed }, { whole.substr(0, whole.size() - 1), kFailed },
        { announcing("\0\0"), kFailed }, { announcing("\xff\xff"), kTold },
        { announcing("\0\1") + std::string(6, '\0'), kTold } }; // one step of an unknown kind
    for (auto& [bytes, failed] : cases) {
        download(kOurs, bytes);
        tell(kOurs);
        // The flag is compared as a number: a failure must have been told once by now, an ordinary
        // end not yet.
        EXPECT_EQ(ends.size(), failed) << "a failure is told at once";
        PLAY("wait 1");
        EXPECT_EQ(ends, Ends { failed }) << bytes.size();
        EXPECT_EQ(game->CurViewID(), kHomeView);
    }
    tell(4711);
    EXPECT_EQ(ends, Ends { kFailed });
    PLAY("until text id=4711; tap btn_list; until member sheet"); // the home screen must react to taps again
    EXPECT_TRUE(game->isCloseEnable());
}

TEST_F(StoryTest, ADownloadedScriptComesFirst)
{
    download(3, bytesOf({ say("Newer") }));
    tell(3);
    PLAY("expect speech Newer");
}

TEST_F(StoryTest, AJumpToNowhereEndsTheStory)
{
    // Positions count from 0, so 3 lies just past the last of the three steps. Position 0 exists,
    // but a jump to it ends the story too instead of starting it over.
    for (auto& last : { act(STORY_ACTION_EXIT), act(STORY_ACTION_GOTOSTEP, 0), act(STORY_ACTION_GOTOSTEP, 3),
             act(STORY_ACTION_GOTOSTEP, -1), act(STORY_ACTION_GOTOSCENE, 4711) }) {
        tell({ act(STORY_ACTION_NEXT), last, say("Never read") });
        PLAY("wait 1");
        EXPECT_EQ(ends, Ends { kTold });
    }
    // Unlike a story that is missing from the start, a jump to a missing one must not bring up a
    // message with its id.
    PLAY("not until text id=");
}

TEST_F(StoryTest, ItGoesOnInAnotherScriptWithNothingLeftOfTheFirst)
{
    // The choice 3 made in the first script would meet the condition "test" and leave the story.
    // Reaching the shelf shows that the choice was forgotten on the way into the second script.
    auto condition = STORY_CONDITION_PARAM { { { { STORY_ACTION_EXIT } }, { { STORY_ACTION_NEXT } } }, "test" };
    download(kOurs + 1, bytesOf({ { condition }, { search("shelf", { { {}, "pot" } }) }, say("Second") }));
    tell({ { prop("lamp") }, act(STORY_ACTION_CHOICE, 3),
        { search("lots", { { { STORY_ACTION_GOTOSCENE, kOurs + 1 }, "jar", "song" } }) } });
    PLAY("until member lamp; wait 1; tap jar; until member pot; not until member lamp; not until member jar");
    PLAY("tap pot; expect speech Second");
    EXPECT_EQ(ends, Ends {});
    PLAY("read");
    EXPECT_EQ(ends, Ends { kTold });
    // The id stays that of the story that was told, although the end came in the script after it.
    EXPECT_EQ(ShopManager::Instance()->getStoryId(), kOurs);
}

TEST_F(StoryTest, SettingsHoldForOneStory)
{
    Point corner { 5, 900 };
    step();
    // The corner's colour is taken before a story covers it, for comparison with a story without
    // and one with the black background.
    auto bright = pixel(corner.x, corner.y);
    StoryScene::setCanSkip(true);
    StoryScene::setShowBlackBg(false);
    tell({ say("One") });
    PLAY("wait 1; not until text Skip; back; tap 320,950; expect speech One");
    step();
    EXPECT_EQ(pixel(corner.x, corner.y), bright);
    PLAY("tap \"Skip\"");
    EXPECT_EQ(ends, Ends { kTold });

    // Nothing is set before this story, so the button must be missing and the background dark
    // again.
    tell({ say("Two") });
    PLAY("tap 320,950; not until text Skip");
    step();
    EXPECT_LT(pixel(corner.x, corner.y).b, bright.b);
}

TEST_F(StoryTest, AStoryThatKeepsItsLastPictureEndsOnlyOnce)
{
    closesAtEnd = false;
    // Without the cleaning, the lamp outlives the end of the story while speech and speaker go.
    // The second story below leaves the setting alone, and its lamp disappears although the view
    // stays open.
    StoryScene::setAutoClean(false);
    StoryScene::setCanSkip(true);
    tell({ { prop("lamp") }, say("Last", aster()) });
    PLAY("expect speech Last; wait 0.5; tap 320,200; until gone speech; wait 1; tap 320,950");
    PLAY("until member lamp; not until text Skip; not until member speaker");
    EXPECT_EQ(ends, Ends { kTold });
    EXPECT_TRUE(StoryScene::IsRunning());
    StoryScene::Instance()->setCurStepOver();
    game->ClosePopup(kStoryView);
    EXPECT_FALSE(StoryScene::IsRunning());

    tell({ { prop("lamp") } });
    PLAY("until member lamp; until gone lamp");
    EXPECT_EQ(game->CurViewID(), kStoryView) << "it's the listener who closes";
    StoryScene::Instance()->setCurStepOver(); // must have no effect, because the story has already ended
}

TEST_F(StoryTest, AnOlderViewLeavesTheNewerOneAlone)
{
    tell({ say("Old") });
    // The reference keeps the old screen alive after it is closed, so that its destruction happens
    // exactly where the reference is cleared. By then the newer story is the current instance, and
    // neither step may reset it.
    Ref old = game->TopView();
    StoryScene::setAutoClean(false);
    closesAtEnd = false;
    tell({ { prop("lamp") } });
    game->ClosePopup(kStoryView); // closes the old story's screen, which is below the new story's
    old = nullptr;
    PLAY("wait 1; until member lamp");
    EXPECT_EQ(StoryScene::Instance(), game->TopView());
    EXPECT_TRUE(StoryScene::IsRunning());
    EXPECT_FALSE(game->isCloseEnable());

    game->ClosePopup(kStoryView);
    // Creating a scene makes it the current instance even if it isn't shown. Once it is gone after
    // a step, no instance may be left and closing must be possible again.
    StoryScene::create(); // created, but never shown
    step();
    EXPECT_FALSE(StoryScene::IsRunning() || StoryScene::Instance());
    EXPECT_TRUE(game->isCloseEnable());
}

TEST_F(StoryTest, WithoutAListenerItEndsAtHome)
{
    tell({ act(STORY_ACTION_NEXT) });
    PLAY("wait 1");
    game->ChangeView(kBattleScene, kStoryView); // plays the story again, now without a listener
    PLAY("until view Story; until view Home");
    game->ShowPopup(kBagView);
    game->ShowPopup(kStoryView);
    PLAY("until view Story; until view Home; tap button_youli");
    // The listener heard only of the first telling; the two later runs must not add an entry.
    EXPECT_EQ(ends, Ends { kTold });
}

TEST_F(StoryTest, AShakeLeavesTheStageAsItWas)
{
    for (auto [milliseconds, frames] : { std::pair { 150, 0 }, { 1000, 30 } }) {
        tell({ act(STORY_ACTION_SHAKE, milliseconds), say("Still") });
        PLAY("expect speech Still");
        auto* stage = shown("speech")->getParent()->getParent();
        int shaken = 0;
        for (int frame = 0; frame < 45; ++frame, step()) {
            shaken += stage->getRotation() != 0;
            EXPECT_GE(stage->getScale(), 1);
        }
        // Between 40 and 100 percent of the expected frames must be tilted: for 1000 ms that is 21
        // ± 9, or 12 to 30 of the 45 frames. For 150 ms the tolerance is 0, so no frame may be.
        EXPECT_NEAR(shaken, frames * 0.7, frames * 0.3);
        EXPECT_EQ(std::pair(stage->getScale(), stage->getRotation()), std::pair(1.f, 0.f));
        game->ClosePopups();
    }
}

/*
 * Turns a story written in code into a scene file and plays it in the popup over the home screen.
 * The small functions build the steps, tell() packs them, saves them as a downloaded scene and
 * opens the popup, and the end comes back through onStoryCompleted() into `ends`. The file, the
 * scene number and the listener must all be in place before the popup opens.
 */
#pragma once

#include "Base/FileManager.h"
#include "engine/base/log.h"
#include "engine/file/files.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "story/StoryScene.h"
#include "tests/support/play.h"
#include "tools/packer/script_writer.h"

// Plays stories over the home screen.
class StoryTest : public PlayTest, public IStoryListener {
protected:
    struct Step {
        StoryStepParam::Body body;
        int duration = 999;
    };
    using Ends = std::vector<bool>; // for each story that has ended, whether it failed
    // The number under which tell() saves a test's own steps, here as story/scene_9000.bin. A
    // second story in the same test uses the same name.
    static constexpr int kOurs = 9000;
    // Names for the values in `ends`, so that a test can compare it with Ends { kTold }.
    static constexpr Ends::value_type kTold = false, kFailed = true;

    using PlayTest::PlayTest;
    ~StoryTest() override
    {
        // Closes the popups while this object, which is the story's listener, still exists. The
        // base destructors run later.
        game->ClosePopups();
        FileManager::Instance()->DeleteFilesInFolder(FileManager::Instance()->GetWriteablePath() + "/story");
        engine::Files::clearPathCache();
    }

    void onStoryCompleted(STORY_COMPLETE_TYPE type, bool failed) override
    {
        EXPECT_EQ(type, kTowerFloor);
        ends.push_back(failed);
        if (closesAtEnd)
            game->ClosePopup(kStoryView);
    }

    static std::string bytesOf(const std::vector<Step>& steps)
    {
        std::vector<StoryStepParam> records;
        // A step's number is its place in the list, because the size is read before the record is
        // added: three steps get 0, 1 and 2.
        for (auto& [body, duration] : steps)
            records.push_back({ int(records.size()), duration, body });
        return pack::bytesOf(kOurs, records);
    }
    static void download(int number, const std::string& bytes)
    {
        ASSERT_TRUE(FileManager::Instance()->SaveFile(engine::format("story/scene_%d.bin", number), bytes));
        // Paths looked up before the file was saved may be cached, so the cache is dropped here.
        engine::Files::clearPathCache();
    }
    void tell(int number)
    {
        // Clears the results and the log, so that what a test checks afterwards belongs to this
        // story alone.
        ends.clear();
        engine::clearRecentLog();
        StoryScene::setGotoSceneID(number);
        StoryScene::setStoryListener(this, kTowerFloor);
        game->ShowPopup(kStoryView);
    }
    void tell(const std::vector<Step>& steps)
    {
        download(kOurs, bytesOf(steps));
        tell(kOurs);
    }

    // Functions that create parts of a story with common values

    static STORY_MSG_PARAM box(const std::string& text) { return { .text = text, .fontSize = 30, .x = 50, .y = 20 }; }
    static STORY_HEAD_PARAM aster(const std::string& mood = "")
    {
        return { .title = { "Aster" }, .tip = { mood }, .x = 34, .y = 54, .generalId = 125 };
    }
    static Step say(const std::string& text, STORY_HEAD_PARAM head = {})
    {
        return { STORY_TALK_PARAM { head, box(text) } };
    }
    static Step act(STORY_ACTION_TYPE type, int value = 0) { return { STORY_ACTION_STEP_PARAM { { type, value } } }; }
    static STORY_OPTION_PARAM options(const std::vector<std::pair<std::string, STORY_ACTION_PARAM>>& lines)
    {
        STORY_OPTION_PARAM question { .x = 50, .y = 50, .spacing = 46 };
        // Slots count from 0 in the order of the lines, so two lines get slots 0 and 1.
        for (auto& [text, action] : lines)
            question.items.push_back(
                { .text = text, .action = action, .fontSize = 30, .slot = int(question.items.size()) });
        return question;
    }
    static STORY_TOUCH_PARAM search(const std::string& picture, std::vector<STORY_TOUCH_ITEM> places)
    {
        return { .items = places, .ccbName = picture, .x = 50, .y = 76, .scale = 100 };
    }
    static STORY_BUTTON_PARAM button(const std::string& text, STORY_ACTION_PARAM action = {})
    {
        return { .msg = box(text), .buttonName = "bell", .action = action, .x = 50, .y = 60 };
    }
    static STORY_ADDCCB_PARAM prop(const std::string& name, int id = 1)
    {
        return { .ccbName = name, .ccbId = id, .x = 50, .y = 60 };
    }
    static constexpr STORY_ACTION_PARAM to(int position) { return { STORY_ACTION_GOTOSTEP, position }; }

    Ends ends;
    // A test sets this to false to keep the popup open after the story's end.
    bool closesAtEnd = true;
};

// Steps that show nothing, and end as soon as they've done their work.

#include "Base/AudioManager.h"
#include "engine/audio/audio.h"
#include "engine/base/log.h"
#include "story/StoryStep.h"

using namespace engine;

namespace {

// Carries out an action of the script. The step ends at once. But if the action sends a choice to the server,
// the step waits for the reply.
class StoryActionStep : public StoryStep {
    void onParam(const StoryStepParam::Body& body) override
    {
        m_over = m_controller->excuteAction(std::get<STORY_ACTION_STEP_PARAM>(body).action);
    }
    void onAnswer() override { m_over = true; }
    bool isOver() override { return m_over; }

    bool m_over = true;
};

class StoryConditionStep : public StoryStep {
    void onParam(const StoryStepParam::Body& body) override
    {
        auto& record = std::get<STORY_CONDITION_PARAM>(body);
        int choice = m_controller->getChoice();
        log("nChoice = %d", choice);
        int expected = record.condition == record.kTest ? record.kChoiceOfTest : -1;
        if (record.items.size() >= 2)
            m_controller->excuteAction(record.items[choice == expected ? 0 : 1].action);
    }
};

bool isMuted(const std::string& file)
{
    return file.find("_0") != file.npos;
}

class StoryMusicStep : public StoryStep {
    void onParam(const StoryStepParam::Body& body) override
    {
        auto& [action, file, soundId, loop] = std::get<STORY_MUSIC_PARAM>(body);
        if (isMuted(file))
            return;
        if (action == STORY_MUSIC_STOP)
            // The AudioManager isn't told that the music stops. It therefore starts the same piece again only after
            // another piece has been played.
            Music::stop(true);
        else if (action == STORY_MUSIC_PRELOAD && soundId < 0)
            AudioManager::Instance()->LoadMusic(file);
        else if (action == STORY_MUSIC_PLAY && soundId < 0)
            AudioManager::Instance()->PlayMusic(file, loop != 0);
    }
};

class StoryEffectStep : public StoryStep {
    void onParam(const StoryStepParam::Body& body) override
    {
        auto& [action, soundId, file] = std::get<STORY_EFFECT_PARAM>(body);
        if (file == "haha" || isMuted(file))
            return;
        if (action == STORY_MUSIC_UNLOAD) {
            AudioManager::Instance()->UnloadAllEffect();
        } else if (action == STORY_MUSIC_PRELOAD && soundId < 0) {
            AudioManager::Instance()->LoadEffect(file);
        } else if (action == STORY_MUSIC_PLAY && soundId < 0) {
            log("path = %s", file);
            AudioManager::Instance()->PlayEffect(file);
        }
    }
};

}

StoryStep* createStep(const STORY_ACTION_STEP_PARAM&)
{
    return make<StoryActionStep>();
}

StoryStep* createStep(const STORY_CONDITION_PARAM&)
{
    return make<StoryConditionStep>();
}

StoryStep* createStep(const STORY_MUSIC_PARAM&)
{
    return make<StoryMusicStep>();
}

StoryStep* createStep(const STORY_EFFECT_PARAM&)
{
    return make<StoryEffectStep>();
}

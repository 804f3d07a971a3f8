#pragma once

#include "story/ScenexmlManager.h"
#include "story/StoryStep.h"

#include <map>
#include <optional>

// Plays one script, step by step, and owns everything that its steps show. If a story continues in another script, that
// script gets a new stage.
class StoryStage : public engine::Node, private IStepController {
public:
    // Null if the script can't be read.
    static StoryStage* create(int sceneId) { return engine::make<StoryStage>(sceneId); }
    StoryStage();
    ~StoryStage() override;
    using Node::init;
    bool init(int sceneId);

    void run(); // starts the first step
    void updateStep(float dt);
    void setCurStepOver(); // ends the current step if it waits for the server
    void removeSpeaker(); // removes the speaker's head, and the box with the text

    bool isDone() const { return m_sceneState == SCENE_STATE_DONE; }
    std::optional<int> nextScene() const { return m_nextScene; } // the script that continues the story, if any

private:
    enum SceneState { SCENE_STATE_NEXT = 1, SCENE_STATE_GOTO_STEP, SCENE_STATE_DONE };

    void runStep(int position);
    void shake(int milliseconds);
    void resetSceneNode();

    void onStepOver(int stepId) override;
    bool excuteAction(const STORY_ACTION_PARAM& action) override;
    int getChoice() const override { return m_choice; }
    void addCCB(int id, engine::Node* node) override;
    void delCCB(int id) override { m_ccbMap.erase(id); }
    engine::Node* getCCBbyID(int id) const override;
    StoryHead& getHead() override { return *m_head; }
    StoryMsg& getMsg() override { return *m_msg; }

    ScenexmlManager m_scriptManager;
    int m_sceneId = 0;
    std::map<int, engine::Ref<StoryStep>> m_stepMap; // by the kind of step; each is created when it's first needed
    std::map<int, engine::Ref<engine::Node>> m_ccbMap;
    engine::Ref<StoryHead> m_head;
    engine::Ref<StoryMsg> m_msg;

    StoryStep* m_curStep = nullptr;
    SceneState m_sceneState = SCENE_STATE_NEXT;
    int m_gotoStepId = 0;
    std::optional<int> m_nextScene;
    int m_choice = 0;
};

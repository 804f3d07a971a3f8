#pragma once

#include "story/ScenexmlManager.h"
#include "story/StoryStep.h"

#include <map>
#include <optional>

// Plays one script, step by step, and holds all that its steps show. A story that goes on in another script gets a new
// stage, so that nothing of the old one is left.
class StoryStage : public engine::Node, private IStepController {
public:
    static StoryStage* create(int sceneId) { return engine::make<StoryStage>(sceneId); } // null: no readable script
    StoryStage();
    ~StoryStage() override;
    using Node::init;
    bool init(int sceneId);

    void run(); // the first step begins
    void updateStep(float dt);
    void setCurStepOver(); // ends a step that waits for the server, and no other
    void removeSpeaker(); // the head and the box

    bool isDone() const { return m_sceneState == SCENE_STATE_DONE; }
    std::optional<int> nextScene() const { return m_nextScene; } // the next script, if this one is done and names one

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
    std::map<int, engine::Ref<StoryStep>> m_stepMap; // by kind, created on first use
    std::map<int, engine::Ref<engine::Node>> m_ccbMap;
    engine::Ref<StoryHead> m_head;
    engine::Ref<StoryMsg> m_msg;

    StoryStep* m_curStep = nullptr;
    SceneState m_sceneState = SCENE_STATE_NEXT;
    int m_gotoStepId = 0;
    std::optional<int> m_nextScene;
    int m_choice = 0;
};

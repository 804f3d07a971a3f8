#pragma once

#include "story/StoryAniEntity.h"

#include <initializer_list>

class StoryHead;
class StoryMsg;

// What steps need from the stage that runs them.
class IStepController {
public:
    virtual void onStepOver(int stepId) = 0; // the player has ended it before its time
    virtual bool excuteAction(const STORY_ACTION_PARAM& action) = 0; // false: the server's reply is pending
    virtual int getChoice() const = 0; // the value of the last "choice"

    // Scene files that stand on the stage until a step takes them off.
    virtual void addCCB(int id, engine::Node* node) = 0; // replaces the one that had this id
    virtual void delCCB(int id) = 0; // forgets it, and leaves it where it is
    virtual engine::Node* getCCBbyID(int id) const = 0;

    // All steps that speak share these.
    virtual StoryHead& getHead() = 0;
    virtual StoryMsg& getMsg() = 0;

protected:
    ~IStepController() = default;
};

// Plays all records of one kind, one at a time. It runs until `isOver` returns true, then the stage calls `onExit`. The
// story moves on once the step's state is OVER, which may take an animation.
class StoryStep : public engine::Object, protected IStoryAniHandler {
public:
    enum State { STEP_STATE_RUNNING = 1, STEP_STATE_EXITED, STEP_STATE_OVER };

    bool init() { return true; }
    void setScene(IStepController& controller, engine::Node& layer); // both outlive this step's work

    void onEnter(const StoryStepParam& record); // called for each record, even after one of the same kind
    void update(float dt) { m_elapsed += dt; }
    virtual bool isOver() { return true; }
    virtual void onExit() { setStateOver(); }
    virtual void onClean() { } // called when a step of another kind takes over
    virtual void onAnswer() { } // called when the server has replied to a choice

    int getID() const { return m_id; }
    State getState() const { return m_state; }

protected:
    virtual void onParam(const StoryStepParam::Body& body) = 0;

    void setStateExited() { m_state = STEP_STATE_EXITED; }
    void setStateOver() { m_state = STEP_STATE_OVER; }
    bool isTimeUp() const { return m_elapsed >= m_duration; }

    void attach(engine::Node& node, int z); // adds the node to the layer, unless it's there already
    StoryAniEntity* createEntity(); // one that reports to this step
    // The scene file of that name in the first of these folders that has one, else in the last.
    static std::string findScene(const std::string& name, std::initializer_list<const char*> folders);
    static constexpr const char *kProps = "publish/story/bg/", *kCards = "publish/Card/", *kPlaces = "publish/Scene/";

    IStepController* m_controller = nullptr;

private:
    engine::Node* m_layer = nullptr;
    float m_elapsed = 0, m_duration = 0;
    int m_id = 0;
    State m_state = STEP_STATE_OVER;
};

// The step for each kind of record.
// SpeechSteps.cpp
StoryStep* createStep(const STORY_TALK_PARAM&);
StoryStep* createStep(const STORY_BUTTON_PARAM&);
// QuestionSteps.cpp
StoryStep* createStep(const STORY_OPTION_PARAM&);
StoryStep* createStep(const STORY_TOUCH_PARAM&);
// PropSteps.cpp
StoryStep* createStep(const STORY_ADDCCB_PARAM&);
StoryStep* createStep(const STORY_DELCCB_PARAM&);
StoryStep* createStep(const STORY_ARTMSG_PARAM&);
// UnseenSteps.cpp
StoryStep* createStep(const STORY_ACTION_STEP_PARAM&);
StoryStep* createStep(const STORY_CONDITION_PARAM&);
StoryStep* createStep(const STORY_MUSIC_PARAM&);
StoryStep* createStep(const STORY_EFFECT_PARAM&);

#pragma once

#include "story/StoryAniEntity.h"

#include <initializer_list>

class StoryHead;
class StoryMsg;

// What the steps need from the stage that runs them.
class IStepController {
public:
    virtual void onStepOver(int stepId) = 0; // called if the player ends a step before its time
    // Returns false while the server's reply is pending.
    virtual bool excuteAction(const STORY_ACTION_PARAM& action) = 0;
    virtual int getChoice() const = 0; // the value of the last "choice"

    // Scene files that stay on the stage until a step removes them.
    virtual void addCCB(int id, engine::Node* node) = 0; // replaces the node that had this id
    virtual void delCCB(int id) = 0; // forgets the node, but doesn't remove it from the stage
    virtual engine::Node* getCCBbyID(int id) const = 0;

    // Shared by all steps that show a speaker.
    virtual StoryHead& getHead() = 0;
    virtual StoryMsg& getMsg() = 0;

protected:
    ~IStepController() = default;
};

// Plays all steps of one kind, one after the other. While a step runs, the stage checks `isOver`, and then calls
// `onExit`. The next step begins when the state is STEP_STATE_OVER, which may be after an animation.
class StoryStep : public engine::Object, protected IStoryAniHandler {
public:
    enum State { STEP_STATE_RUNNING = 1, STEP_STATE_EXITED, STEP_STATE_OVER };

    bool init() { return true; }
    void setScene(IStepController& controller, engine::Node& layer); // both must outlive this object's use

    void onEnter(const StoryStepParam& record); // called for each step, even if the previous one was of the same kind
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

    void attach(engine::Node& node, int z); // adds the node to the layer, unless it's already there
    StoryAniEntity* createEntity(); // creates an entity that notifies this step
    // Returns the path of a scene file: in the first of these folders that contains it, or else in the last one.
    static std::string findScene(const std::string& name, std::initializer_list<const char*> folders);
    static constexpr const char *kProps = "publish/story/bg/", *kCards = "publish/Card/", *kPlaces = "publish/Scene/";

    IStepController* m_controller = nullptr;

private:
    engine::Node* m_layer = nullptr;
    float m_elapsed = 0, m_duration = 0;
    int m_id = 0;
    State m_state = STEP_STATE_OVER;
};

// Each of these creates the object that plays one kind of step. The file names say where it's defined.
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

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
    virtual int getChoice() const = 0; // the `value` of the last STORY_ACTION_CHOICE

    // A node that one step puts on the stage can stay there, so that later steps find it by its id.
    virtual void addCCB(int id, engine::Node* node) = 0; // replaces the node that had this id
    virtual void delCCB(int id) = 0; // forgets the id; the node stays on the stage until the caller removes it
    virtual engine::Node* getCCBbyID(int id) const = 0;

    // The speaker's head and the box with the text. All steps that show a speaker use the same two objects.
    virtual StoryHead& getHead() = 0;
    virtual StoryMsg& getMsg() = 0;

protected:
    ~IStepController() = default;
};

// Plays the steps of one kind, for example all steps in which a speaker says something. When `isOver` returns true for
// the running step, the stage calls `onExit`. The next step begins when the state is STEP_STATE_OVER, which may be
// after an animation.
class StoryStep : public engine::Object, protected IStoryAniHandler {
public:
    enum State { STEP_STATE_RUNNING = 1, STEP_STATE_EXITED, STEP_STATE_OVER };

    bool init() { return true; }
    void setScene(IStepController& controller, engine::Node& layer); // both must exist for as long as the step is used

    // Starts a step of the script. One object serves all steps of a kind, so this is called again for each of them.
    void onEnter(const StoryStepParam& record);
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
    StoryAniEntity* createEntity(); // the entity tells this step when it has arrived on the stage or left it
    // Looks for a scene file in one folder after the other, and returns its path. If no folder has the file, returns
    // the path for the last folder.
    static std::string findScene(const std::string& name, std::initializer_list<const char*> folders);
    static constexpr const char *kProps = "publish/story/bg/", *kCards = "publish/Card/", *kPlaces = "publish/Scene/";

    IStepController* m_controller = nullptr;

private:
    engine::Node* m_layer = nullptr;
    float m_elapsed = 0, m_duration = 0;
    int m_id = 0;
    State m_state = STEP_STATE_OVER;
};

// Each of these functions creates the object that plays one kind of step.
// Defined in SpeechSteps.cpp:
StoryStep* createStep(const STORY_TALK_PARAM&);
StoryStep* createStep(const STORY_BUTTON_PARAM&);
// Defined in QuestionSteps.cpp:
StoryStep* createStep(const STORY_OPTION_PARAM&);
StoryStep* createStep(const STORY_TOUCH_PARAM&);
// Defined in PropSteps.cpp:
StoryStep* createStep(const STORY_ADDCCB_PARAM&);
StoryStep* createStep(const STORY_DELCCB_PARAM&);
StoryStep* createStep(const STORY_ARTMSG_PARAM&);
// Defined in UnseenSteps.cpp:
StoryStep* createStep(const STORY_ACTION_STEP_PARAM&);
StoryStep* createStep(const STORY_CONDITION_PARAM&);
StoryStep* createStep(const STORY_MUSIC_PARAM&);
StoryStep* createStep(const STORY_EFFECT_PARAM&);

#pragma once

#include "engine/node/node.h"
#include "story/StoryScript.h"

class StoryAniEntity;

class IStoryAniHandler : public engine::Delegate {
public:
    virtual void onAniInFinished(StoryAniEntity*) { }
    virtual void onAniOutFinished(StoryAniEntity*) { }
};

// A node that arrives on the stage and later leaves it, together with its children. The node slides in from an edge,
// grows, or simply appears, and leaves in one of the same ways. After that, the caller has to hide or remove the node.
class StoryAniEntity : public engine::Node {
public:
    enum State { ANI_STATE_SHOWN = 1, ANI_STATE_HIDDEN };
    static constexpr float kAniTime = 0.1f;

    static StoryAniEntity* create() { return engine::make<StoryAniEntity>(); }
    StoryAniEntity() { setAnchorPoint({ 0.5f, 0.5f }); }

    void setAniHandler(IStoryAniHandler* handler) { m_handler = handler; }
    // `stay` is the entity's position while it's on the stage.
    void setAniParam(const STORY_ANI_PARAM& ani, engine::Point stay);
    virtual void startAniIn(); // without a movement, calls the handler at once
    virtual void startAniOut(); // takes kAniTime even without a movement
    State state() const { return m_aniState; } // changes when an animation has finished

protected:
    virtual void onAniInFinished();
    virtual void onAniOutFinished();
    const STORY_ANI_PARAM& ani() const { return m_ani; }

private:
    engine::WeakRef<IStoryAniHandler> m_handler;
    STORY_ANI_PARAM m_ani;
    engine::Point m_stayPos;
    State m_aniState = ANI_STATE_HIDDEN;
};

engine::Point storyPlace(int xPercent, int yPercent);
engine::Node* storySprite(const std::string& frame); // a frame of kStorySheet; an empty node if there's no such frame
inline constexpr const char* kStorySheet = "publish/story/story0.plist";

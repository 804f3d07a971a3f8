#pragma once

#include "engine/base/object.h"

namespace engine {

// Something that moves by itself while its node is on stage: timelines and particles. It freezes off stage.
class Animation {
public:
    static void updateAll(); // called by the director once a frame, after the actions

protected:
    Animation() = default;
    virtual ~Animation() { halt(); }
    Animation(const Animation&) = delete;
    Animation& operator=(const Animation&) = delete;

    void play(); // its time counts from now on, even if it's already playing
    void halt();
    bool isPlaying() const { return m_playing; }

private:
    virtual Node* animatedNode() = 0; // null once it's gone
    virtual void animate(float dt) = 0;

    bool m_playing = false;
    int m_started = 0; // the frame in which it was started
};

}

#pragma once

#include "engine/base/object.h"

namespace engine {

// Base class of timelines and particles, which move by themselves while their node is on stage. Off stage they pause.
class Animation {
public:
    static void updateAll(); // called by the director once a frame, after the actions

protected:
    Animation() = default;
    virtual ~Animation() { halt(); }
    Animation(const Animation&) = delete;
    Animation& operator=(const Animation&) = delete;

    void play(); // time counts from this call on, even if the animation was already playing
    void halt();
    bool isPlaying() const { return m_playing; }

private:
    virtual Node* animatedNode() = 0; // null once the node was destroyed
    virtual void animate(float dt) = 0;

    bool m_playing = false;
    int m_started = 0; // the frame in which the animation was started
};

}

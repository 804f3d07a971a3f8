#pragma once

#include "engine/base/object.h"

namespace engine {

// What goes on by itself while its node is on stage: timelines and particles. It freezes off stage, and begins to count
// at the end of the frame in which it was played or its node entered.
class Animation {
public:
    static void updateAll(float dt); // the director, once a frame, after the actions: scaled time

protected:
    Animation() = default;
    virtual ~Animation() { halt(); }
    Animation(const Animation&) = delete;
    Animation& operator=(const Animation&) = delete;

    void play();
    void halt();

private:
    virtual Node* animatedNode() = 0; // null once it's gone
    virtual void animate(float dt) = 0;

    bool m_playing = false;
    bool m_counting = false;
};

}

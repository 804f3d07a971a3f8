#pragma once

#include "engine/node/node.h"

#include <string>

// Plays a sound effect after a delay, such as at a certain moment of an animation, and then removes itself. If the
// parent node leaves the stage before that moment, no sound is played.
class ZQSoundNode : public engine::Node {
public:
    static ZQSoundNode* create() { return engine::make<ZQSoundNode>(); }
    static void PlaySoundDelay(engine::Node* parent, const std::string& name, float delay);

    void PlaySound(const std::string& name, float delay);

private:
    void DoPlaySound(float);

    std::string m_name;
};

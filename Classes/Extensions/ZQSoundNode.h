#pragma once

#include "engine/node/node.h"

#include <string>

// Plays a sound effect after a delay and then removes itself. This keeps a sound in time with an animation. If its
// parent leaves the stage first, nothing is played.
class ZQSoundNode : public engine::Node {
public:
    static ZQSoundNode* create() { return engine::make<ZQSoundNode>(); }
    static void PlaySoundDelay(engine::Node* parent, const std::string& name, float delay);

    void PlaySound(const std::string& name, float delay);

private:
    void DoPlaySound(float);

    std::string m_name;
};

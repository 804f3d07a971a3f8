#pragma once

#include "engine/node/node.h"

#include <string>

// Plays one effect after a delay and is gone, so that a sound keeps time with an animation. If its parent leaves the
// stage first, nothing sounds.
class ZQSoundNode : public engine::Node {
public:
    static ZQSoundNode* create() { return engine::make<ZQSoundNode>(); }
    static void PlaySoundDelay(engine::Node* parent, const std::string& name, float delay);

    void PlaySound(const std::string& name, float delay);

private:
    void DoPlaySound(float);

    std::string m_name;
};

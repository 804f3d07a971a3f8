#include "Extensions/ZQControlButton.h"

#include "Base/AudioManager.h"
#include "engine/scene/loaders.h"

using namespace engine;

bool ZQControlButton::init()
{
    addTarget(Callback(this, &ZQControlButton::playSound), kTouchDown);
    return Button::init();
}

void ZQControlButton::playSound(Object*, int)
{
    AudioManager::Instance()->PlayEffect(m_sound);
}

namespace {
struct ControlButtonLoader : ButtonLoader {
    Node* createNode() override { return ZQControlButton::create(); }
};
}

std::shared_ptr<NodeLoader> controlButtonLoader()
{
    return std::make_shared<ControlButtonLoader>();
}

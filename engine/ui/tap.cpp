#include "engine/ui/tap.h"

#include "engine/action/actions.h"
#include "engine/app/director.h"
#include "engine/ui/control.h"

#include <climits>
#include <utility>

namespace engine {

namespace {

constexpr float kRest = 0.5f; // seconds
constexpr int kMostFingers = 32;

bool isLettingGo = false;

// Takes every new touch, in front of dialogs too.
class Rest : public Layer {
public:
    bool init() override
    {
        setTouchEnabled(true);
        runAction(Sequence::create(Delay::create(kRest), RemoveSelf::create()));
        return Layer::init();
    }
    void registerWithTouchDispatcher() override { TouchDispatcher::get().add(this, INT_MIN, true); }
    bool ccTouchBegan(Touch* touch) override { return true; }
};

}

LettingGo::LettingGo(bool isSo)
    : m_before(std::exchange(isLettingGo, isSo))
{
}

LettingGo::~LettingGo()
{
    isLettingGo = m_before;
}

bool useUpTap()
{
    if (isLettingGo)
        return false;
    for (int finger = 0; finger < kMostFingers; ++finger)
        for (auto* held : TouchDispatcher::get().claimantsOf(finger))
            if (auto* button = as<Control>(held))
                button->cancelPress();
    if (auto* scene = Director::get().getRunningScene())
        scene->addChild(make<Rest>());
    return true;
}

}

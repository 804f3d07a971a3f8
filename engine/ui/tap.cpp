#include "engine/ui/tap.h"

#include "engine/action/actions.h"
#include "engine/action/scheduler.h"
#include "engine/app/director.h"
#include "engine/base/log.h"
#include "engine/ui/control.h"
#include "engine/ui/table_view.h"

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

void logTap(Node& tapped, const Touch* touch)
{
    static int lastFrame = -1;
    if (int frame = Scheduler::get().frame(); std::exchange(lastFrame, frame) == frame)
        return; // a button on a row has told of it
    auto path = tapped.getName();
    Node* row = &tapped;
    while (row && !as<TableCell>(row))
        row = row->getParent();
    auto* holder = row ? row->getParent() : tapped.getParent(); // several things may have the same name
    while (holder && holder->getName().empty())
        holder = holder->getParent();
    if (row)
        path = format("[%d]%s%s", as<TableCell>(row)->getIndex(), path.empty() ? "" : ".", path);
    auto place = touch->getLocation();
    if (path.empty() || (row && !holder))
        log("tap %d,%d", int(place.x), int(place.y));
    else
        log("tap %s%s%s", holder ? holder->getName() : "", holder && !row ? "." : "", path);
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

#include "engine/scene/animation.h"

#include "engine/action/scheduler.h"
#include "engine/node/node.h"

#include <algorithm>
#include <vector>

namespace engine {

namespace {
// An animation that stops leaves a null pointer in this list, so that a running `updateAll` doesn't skip the next one.
std::vector<Animation*>& playing()
{
    static auto* all = new std::vector<Animation*>; // outlives every static object
    return *all;
}
}

void Animation::play()
{
    m_started = Scheduler::get().frame();
    if (!std::exchange(m_playing, true))
        playing().push_back(this);
}

void Animation::halt()
{
    if (std::exchange(m_playing, false))
        *std::ranges::find(playing(), this) = nullptr;
}

void Animation::updateAll()
{
    auto& all = playing();
    auto& scheduler = Scheduler::get();
    for (size_t i = 0, count = all.size(); i < count; ++i) {
        auto* animation = all[i];
        Ref<Node> node(animation ? animation->animatedNode() : nullptr);
        if (!node || !node->isRunning())
            continue;
        int started = std::max(animation->m_started, node->enteredInFrame());
        if (started != scheduler.frame())
            animation->animate(scheduler.timeFor(started));
    }
    std::erase(all, nullptr);
}

}

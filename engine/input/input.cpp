/*
 * Wraps input calls in closures, keeps them in one queue, and runs them when `deliver` is called.
 * Touches go on to the `TouchDispatcher`; text, keys and tilt go to `Keys`. The closures hold
 * copies of their arguments, so a caller's string may be gone by then.
 */
#include "engine/input/input.h"

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/input/keys.h"
#include "engine/input/touch.h"
#include "engine/ui/scroll_view.h"

#include <functional>
#include <vector>

namespace engine {

namespace {
struct Event {
    std::function<void()> deliver;
    int movedFinger = -1;
};

std::vector<Event>& queue()
{
    static auto& events = *new std::vector<Event>;
    return events;
}

void post(std::function<void()> deliver, int movedFinger = -1)
{
    queue().push_back({ std::move(deliver), movedFinger });
}

TouchDispatcher& touches()
{
    return TouchDispatcher::get();
}
}

namespace Input {
void press(Point world, int finger)
{
    post([=] { touches().began(finger, world); });
}

void move(Point world, int finger)
{
    auto deliver = [=] { touches().moved(finger, world); };
    // Only the unbroken run of moves at the end is searched. With moves of fingers 0 and 1 queued
    // last, a new move of 0 replaces the older one in place. After a press or release it's queued
    // anew, so it can't overtake that event.
    for (auto event = queue().rbegin(); event != queue().rend() && event->movedFinger >= 0; ++event)
        if (event->movedFinger == finger) {
            event->deliver = deliver;
            return;
        }
    post(deliver, finger);
}

void release(Point world, int finger)
{
    post([=] { touches().ended(finger, world); });
}

void cancel(int finger)
{
    post([=] {
        log("The system cancelled a touch");
        touches().cancelled(finger);
    });
}

void tap(Point world)
{
    press(world);
    release(world);
}

void tap(Node* node)
{
    if (!node || !node->isRunning())
        return log("Ignored a tap on a node that isn't on stage");
    auto* view = as<ScrollView>(node);
    auto size = view ? view->getViewSize() : node->getContentSize();
    tap(node->toWorldSpace({ size.width / 2, size.height / 2 }));
}

void type(std::string_view utf8)
{
    post([text = std::string(utf8)] { Keys::text(text); });
}

void edit(int turn, std::string_view utf8)
{
    post([turn, text = std::string(utf8)] { Keys::edit(turn, text); });
}

void erase()
{
    post(Keys::deleteBackward);
}

void back()
{
    post(Keys::back);
}

void tilt(double x, double y, double z)
{
    post([=] { Keys::tilt(x, y, z, Clock::steady()); });
}

void deliver()
{
    touches().debounceNewlyShown();
    // The queue is emptied first, so input that a handler posts waits for the next call.
    for (auto& event : std::exchange(queue(), {}))
        event.deliver();
    Keys::updateHostField();
}
}

}

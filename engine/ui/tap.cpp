#include "engine/ui/tap.h"

#include "engine/action/scheduler.h"
#include "engine/base/log.h"
#include "engine/ui/table_view.h"

#include <utility>

namespace engine {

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

}

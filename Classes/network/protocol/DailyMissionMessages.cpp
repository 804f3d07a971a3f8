/*
 * Builds this group's list from no types, so it has no entries.
 */
#include "DailyMissionMessages.h"
#include "modules.h"

namespace CProto {

Bodies dailyMissionMessages()
{
    return bodies<>();
}

}

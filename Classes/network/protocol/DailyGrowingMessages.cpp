#include "DailyGrowingMessages.h"
#include "modules.h"

namespace CProto {

Bodies dailyGrowingMessages()
{
    return bodies<>();
}

}

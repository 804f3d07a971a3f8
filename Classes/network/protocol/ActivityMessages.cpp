#include "ActivityMessages.h"
#include "modules.h"

namespace CProto {

Bodies activityMessages()
{
    return bodies<>();
}

}

#include "LogMessages.h"
#include "modules.h"

namespace CProto {

Bodies logMessages()
{
    return bodies<>();
}

}

#include "PrestigeMessages.h"
#include "modules.h"

namespace CProto {

Bodies prestigeMessages()
{
    return bodies<>();
}

}

#include "WanderingMessages.h"
#include "modules.h"

namespace CProto {

Bodies wanderingMessages()
{
    return bodies<>();
}

}

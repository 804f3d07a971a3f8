#include "ChatMessages.h"
#include "modules.h"

namespace CProto {

Bodies chatMessages()
{
    return bodies<>();
}

}

#include "DialogMessages.h"
#include "modules.h"

namespace CProto {

Bodies dialogMessages()
{
    return bodies<>();
}

}

#include "BagMessages.h"
#include "modules.h"

namespace CProto {

Bodies bagMessages()
{
    return bodies<>();
}

}

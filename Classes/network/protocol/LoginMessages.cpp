#include "LoginMessages.h"
#include "modules.h"

namespace CProto {

Bodies loginMessages()
{
    return bodies<>();
}

}

#include "TipMessages.h"
#include "modules.h"

namespace CProto {

Bodies tipMessages()
{
    return bodies<>();
}

}

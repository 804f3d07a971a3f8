#include "ContestMessages.h"
#include "modules.h"

namespace CProto {

Bodies contestMessages()
{
    return bodies<>();
}

}

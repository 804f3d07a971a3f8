#include "RankMessages.h"
#include "modules.h"

namespace CProto {

Bodies rankMessages()
{
    return bodies<>();
}

}

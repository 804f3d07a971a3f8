#include "BattleResultMessages.h"
#include "modules.h"

namespace CProto {

Bodies battleResultMessages()
{
    return bodies<>();
}

}

/*
 * Returns a Bodies built from an empty type list, naming no tower message.
 */
#include "TowerMessages.h"
#include "modules.h"

namespace CProto {

Bodies towerMessages()
{
    return bodies<>();
}

}

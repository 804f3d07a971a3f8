/*
 * Supplies the Bodies value for items and equipment, with an empty type list.
 */
#include "ItemMessages.h"
#include "modules.h"

namespace CProto {

Bodies itemMessages()
{
    return bodies<>();
}

}

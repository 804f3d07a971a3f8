/*
 * Returns the campaign's Bodies value, made from an empty type list.
 */
#include "PveMessages.h"
#include "modules.h"

namespace CProto {

Bodies pveMessages()
{
    return bodies<>();
}

}

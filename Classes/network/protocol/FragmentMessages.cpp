/*
 * Supplies the Bodies value for skill fragments, built from an empty type list.
 */
#include "FragmentMessages.h"
#include "modules.h"

namespace CProto {

Bodies fragmentMessages()
{
    return bodies<>();
}

}

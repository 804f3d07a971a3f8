/*
 * Supplies the Bodies value for guide progress; the type list is empty.
 */
#include "GuideMessages.h"
#include "modules.h"

namespace CProto {

Bodies guideMessages()
{
    return bodies<>();
}

}

/*
 * Contributes no message bodies, because the list it returns is empty.
 */
#include "AppraisalMessages.h"
#include "modules.h"

namespace CProto {

Bodies appraisalMessages()
{
    return bodies<>();
}

}

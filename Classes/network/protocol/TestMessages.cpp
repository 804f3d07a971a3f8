/*
 * Lists both bodies of test message 100, which share their fields through TestFields.
 */
#include "TestMessages.h"
#include "modules.h"

namespace CProto {

Bodies testMessages()
{
    return bodies<ZQCMD_SC_TESTCS, ZQCMD_SC_TESTSC>();
}

}

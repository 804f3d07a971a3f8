/*
 * Builds the Bodies value for mails from an empty type list.
 */
#include "MailMessages.h"
#include "modules.h"

namespace CProto {

Bodies mailMessages()
{
    return bodies<>();
}

}

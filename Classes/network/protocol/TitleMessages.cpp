#include "TitleMessages.h"
#include "modules.h"

namespace CProto {

Bodies titleMessages()
{
    return bodies<>();
}

}

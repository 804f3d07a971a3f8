#include "CardDrawMessages.h"
#include "modules.h"

namespace CProto {

Bodies cardDrawMessages()
{
    return bodies<>();
}

}

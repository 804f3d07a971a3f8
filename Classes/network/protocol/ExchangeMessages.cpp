#include "ExchangeMessages.h"
#include "modules.h"

namespace CProto {

Bodies exchangeMessages()
{
    return bodies<>();
}

}

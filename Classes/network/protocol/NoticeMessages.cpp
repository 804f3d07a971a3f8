#include "NoticeMessages.h"
#include "modules.h"

namespace CProto {

Bodies noticeMessages()
{
    return bodies<>();
}

}

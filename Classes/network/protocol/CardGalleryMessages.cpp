#include "CardGalleryMessages.h"
#include "modules.h"

namespace CProto {

Bodies cardGalleryMessages()
{
    return bodies<>();
}

}

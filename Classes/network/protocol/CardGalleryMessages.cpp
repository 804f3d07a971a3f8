/*
 * Builds a list of two entries, claim request and reply, both numbered 905.
 */
#include "CardGalleryMessages.h"
#include "modules.h"

namespace CProto {

Bodies cardGalleryMessages()
{
    return bodies<ZQCMD_CSC_CARDGALLERY_AWARDCS, ZQCMD_CSC_CARDGALLERY_AWARDSC>();
}

}

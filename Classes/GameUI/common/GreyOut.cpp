/*
 * Applies the Jade look, then puts the grey frame behind both the normal and the highlighted
 * state, so that a press doesn't bring the coloured background back.
 */
#include "GameUI/common/GreyOut.h"

#include "engine/draw/frame.h"
#include "engine/ui/button.h"
#include "Extensions/ButtonFile.h"
#include "Extensions/ZQCCBNode.h"

using namespace engine;

void greyOut(ZQCCBNode& file, const ButtonFile& button)
{
    setLook(file, button, ButtonLook::Jade); // sets the caption's look; the background is replaced below
    file.with<Button>(button.button, [](Button& face) {
        for (int state : { kNormal, kHighlighted })
            face.setBackgroundFrame(FrameCache::find("publish/Common/UI/common_m.plist#btn_off.png"), state);
    });
}

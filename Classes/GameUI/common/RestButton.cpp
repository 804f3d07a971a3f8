/*
 * Changes how a button reacts or looks for a while: restButton blocks its touches with a timer
 * that runs on the control itself, and greyOut swaps its background but leaves it able to take
 * taps.
 */
#include "GameUI/common/RestButton.h"

#include "engine/action/actions.h"
#include "engine/draw/frame.h"
#include "engine/ui/button.h"
#include "Extensions/ButtonFile.h"
#include "Extensions/ZQCCBNode.h"

using namespace engine;

void restButton(ZQCCBNode& file, const std::string& button)
{
    file.with<Control>(button, [](Control& control) {
        control.setTouchEnabled(false);
        auto wake = Callback<void()>([&control] { control.setTouchEnabled(true); });
        control.runAction(Sequence::create(Delay::create(0.5f), Call::create(wake)));
    });
}

void greyOut(ZQCCBNode& file, const ButtonFile& button)
{
    // Must come before the frames below, because setLook brings its own background.
    setLook(file, button, ButtonLook::Jade); // for the letters
    file.with<Button>(button.button, [](Button& face) {
        for (int state : { kNormal, kHighlighted })
            face.setBackgroundFrame(FrameCache::find("publish/Common/UI/common_m.plist#btn_off.png"), state);
    });
}

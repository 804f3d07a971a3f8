#include "GameUI/common/RestButton.h"

#include "engine/action/actions.h"
#include "Extensions/ZQCCBNode.h"

using namespace engine;

void restButton(ZQCCBNode& file, const std::string& button)
{
    file.setBtnEnable(button, false);
    auto wake = Callback<void()>([&file, button] { file.setBtnEnable(button, true); });
    file.with<Node>(
        button, [&](Node& node) { node.runAction(Sequence::create(Delay::create(0.5f), Call::create(wake))); });
}

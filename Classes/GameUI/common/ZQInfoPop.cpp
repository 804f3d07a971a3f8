/*
 * Loads the help scene that the static s_type selects and makes its close buttons work.
 */
#include "GameUI/common/ZQInfoPop.h"

bool ZQInfoPop::init()
{
    const char* pages[] = { "publish/pet/shuoming_tip.ccbi", "publish/ui/youli/boss_shuoming_tip.ccbi" };
    // An s_type outside the table makes init fail before the table is read.
    if (s_type < 0 || s_type >= int(std::size(pages)) || !loadScene(pages[s_type]))
        return false;
    for (auto* button : { "button", "btn_close" })
        if (scene()->hasMember(button))
            bind(button, &Screen::close);
    return true;
}

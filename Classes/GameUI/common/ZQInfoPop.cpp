#include "GameUI/common/ZQInfoPop.h"

#include "Framework/CGame.h"

bool ZQInfoPop::init()
{
    const char* pages[] = { "publish/pet/shuoming_tip.ccbi", "publish/ui/youli/boss_shuoming_tip.ccbi" };
    return Base::init() && s_type >= 0 && s_type < int(std::size(pages)) && loadScene(pages[s_type])
        && bind({ { "button", &ZQInfoPop::onBtnClicked }, { "btn_close", &ZQInfoPop::onBtnClicked } });
}

void ZQInfoPop::onBtnClicked()
{
    CGame::Instance()->ClosePopup();
}

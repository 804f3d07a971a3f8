/*
 * Builds the form for a new league and sends the request. init() places the figures of the gods
 * and binds both pay buttons to requestCreate(), which receives a different currency number from
 * each. The choice is kept in m_god: updateGodSelStatus() sets it and requestCreate() sends it
 * with the name. A god must therefore be selected before a pay button is tapped, and init() takes
 * care of that.
 */
#include "GameUI/XianMeng/XianMeng_CreateView.h"

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/ui/edit_box.h"
#include "GameUI/common/Cost.h"
#include "ModelManager/Character.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/league/XianMengDPManager.h"

using namespace CProto;
using namespace engine;

namespace {

struct {
    const char *holder, *file;
    int statue;
} constexpr kGuardianGods[] = {
    { "nvwa_node", "publish/xianmeng/nvwa.ccbi", eStatueNvwa },
    { "shennong_node", "publish/xianmeng/shennong.ccbi", eStatueShennong },
    { "fuxi_node", "publish/xianmeng/fuxi.ccbi", eStatueFuxi },
};

}

bool XianMeng_CreateView::init()
{
    constexpr int kInSilver = 1, kInGold = 2;
    if (!loadScene("publish/xianmeng/xm_chuangjian.ccbi"))
        return false;
    auto& input = node<EditBox>("inputbox");
    input.setMaxLength(16);
    input.setPlaceholder(StringManager::GetString(kTextLeagueNameHere));
    input.setPlaceholderColor({ 188, 123, 66 });
    bind({ { "closebtn", &Screen::close }, { "yingliang_create", [this] { requestCreate(kInSilver); } },
        { "yuanbao_creat", [this] { requestCreate(kInGold); } } });
    for (auto& god : kGuardianGods)
        place(god.holder, god.file, { { "godBtn", [this, statue = god.statue] { updateGodSelStatus(statue); } } });
    // m_god is still -1 here, so the check for an unchanged choice lets this call through and the
    // figures get their first animation.
    updateGodSelStatus(eStatueNvwa);

    auto* prices = XianMengDPManager::Instance();
    Cost::showPrice(*scene(), "yuanbao_cost", Character::Instance()->getGold(), prices->getCreateCost_gold());
    Cost::showPrice(*scene(), "yingliang_cost", Character::Instance()->getSilver(), prices->getCreateCost_silver());
    return true;
}

void XianMeng_CreateView::updateGodSelStatus(int chosen)
{
    // std::exchange() stores the new choice and returns the old one. Tapping the chosen god again
    // ends here, so its animation doesn't restart.
    if (std::exchange(m_god, chosen) == chosen)
        return;
    // Goes through all the figures, because the god chosen before has to return to its default
    // timeline.
    for (auto& god : kGuardianGods)
        place(god.holder, god.file).runAnimationByName(god.statue == chosen ? "chose" : "Default Timeline");
}

// The popup doesn't close here, but when the reply confirms the new league.
void XianMeng_CreateView::requestCreate(int currency)
{
    constexpr int kLongestName = 6;
    auto& name = node<EditBox>("inputbox").getText();
    // A length of 6 still passes and 7 is refused. Neither refusal sends a request.
    const int length = ZQStringTool::GetStrLen(name);
    if (length == 0)
        tip(kTextNameNotAllowed);
    else if (length > kLongestName)
        tip(kTextNameTooLong);
    else
        DataPacketFactory::SendZQCMD_CSC_LEAGUE_CREATE(name, currency, m_god);
}

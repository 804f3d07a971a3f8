// The panel of the world bosses, and the popup that describes one of them.

#include "Base/TextIds.h"
#include "Extensions/ZQLabelTimer.h"
#include "Extensions/ZQText.h"
#include "Extensions/ZQTextBuilder.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Hub.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ZQInfoPop.h"
#include "GameUI/Youli/boss/ChuangGongBossItem.h"
#include "Model/sscg.pb.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/adventures/ChuangGongManager.h"
#include "ModelManager/adventures/YouliManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

// Selecting the panel requests the list of bosses, and the reply leads to showBosses, which draws
// the timer, the count and the bosses. When the timer runs out, the list is requested again, so
// the next reply sets the timer and its caption anew.
class ChuangGongScene : public HubPanel, public ILabelTimerListener {
public:
    bool init() override;
    void onExit() override;
    void SelectCallBackFunc() override;
    void update(float dt) override;

private:
    static ChuangGongManager* bosses() { return ChuangGongManager::Instance(); }
    static void onBossButton(const CProto::BossItem& boss);
    static void onHelpButton();
    void onTimeOver(int) override { bosses()->requestBOSS_LIST_SC(0, true); }
    void showBosses();
    void showCount();

    // Seconds since update last sent a request. It grows only while the bosses are active.
    float m_sinceAsked = 0;
};

bool ChuangGongScene::init()
{
    if (!loadScene("publish/ui/youli/boss_sscg_noy.ccbi"))
        return false;
    node<ZQLabelTimer>("timeLabel").setListener(this);
    bind({ { "addButton", [] { bosses()->requestBOSS_CNT(); } },
        { "rankButton", [] { CGame::Instance()->ShowPopup(kBossChallengeRankingView); } },
        { "button", onHelpButton } });
    listen({ ZQCMD_CSC_BOSS_LIST }, &ChuangGongScene::showBosses);
    listen({ ZQCMD_CSC_BOSS_CNT }, &ChuangGongScene::showCount);
    scheduleUpdate();
    return true;
}

void ChuangGongScene::onExit()
{
    // The rankings in the manager are meant for one visit to this panel. The ranking dialog
    // requests them again when a tab is chosen.
    bosses()->clearRankList();
    HubPanel::onExit();
}

void ChuangGongScene::SelectCallBackFunc()
{
    // Keeps an earlier choice. Otherwise the first boss is chosen, if the manager has one already.
    if (!bosses()->getSelectBoss())
        bosses()->setSelectBoss(bosses()->getBossItemByIndex(0));
    bosses()->requestBOSS_LIST_SC(0, true);
}

// Requests the bosses' life again from time to time. Other players attack them, too, but the server doesn't send
// updates by itself.
void ChuangGongScene::update(float dt)
{
    if (!bosses()->isActive())
        return;
    // While another view is in front, no request is sent, but the time goes on. With an interval
    // of 10 seconds and a popup open for 30, the request goes out in the first update after the
    // popup has closed.
    if (m_sinceAsked > bosses()->getUpdataTime() && CGame::Instance()->CurViewID() == kAdventureView) {
        bosses()->requestBOSS_LIST_SC(0, false);
        m_sinceAsked = 0;
    } else {
        m_sinceAsked += dt;
    }
}

void ChuangGongScene::showBosses()
{
    showCount();
    // The timer shows the distance to the start or the end, so -90 is shown as 90 seconds. The
    // lowest int has no positive counterpart, so the value is raised to -INT_MAX before std::abs.
    scene()->setLabelTimerCnt("timeLabel", std::abs(std::max(bosses()->getTimeout(), -INT_MAX)));
    scene()->setLableTTF("timeTipLabel", bosses()->isActive() ? kTextEndsIn : kTextStartsIn);
    ChuangGongBossItem::showAll(*this, "boss0%d", onBossButton);
}

void ChuangGongScene::showCount()
{
    scene()->setLableTTF(
        "countLabel", StringManager::Format(kTextOutOf, bosses()->getCount(), bosses()->getMaxCount()));
    Cost::showPrice(*scene(), "priceLabel", bosses()->getPrice());
    // A negative price hides the button for more fights. A price of zero still shows it.
    scene()->setChildVisible("addCountNode", bosses()->getPrice() >= 0);
}

void ChuangGongScene::onBossButton(const CProto::BossItem& boss)
{
    // A beaten boss can't be opened while the bosses are active. At other times its life doesn't
    // matter, and the description opens.
    if (bosses()->isActive() && boss.life <= 0)
        return ZQTipManager::Instance()->ShowConfrimDialog(StringManager::Format(kTextBossBeaten, boss.name.c_str()));
    // Has to come before ShowPopup, because the description reads the selected boss in its init.
    bosses()->setSelectBoss(&boss);
    CGame::Instance()->ShowPopup(bosses()->isActive() ? kBossChallengeView : kBossChallengeInfoView);
}

void ChuangGongScene::onHelpButton()
{
    ZQInfoPop::s_type = ZQInfoPop::kBosses;
    CGame::Instance()->ShowPopup(kInfoView);
}

class ChuangGongBossInfoDialog : public Screen {
public:
    bool init() override;
};

bool ChuangGongBossInfoDialog::init()
{
    auto* bosses = ChuangGongManager::Instance();
    auto* boss = bosses->getSelectBoss();
    if (!loadScene("publish/ui/youli/boss_tip.ccbi"))
        return false;
    bind("closeBtn", &Screen::close);
    // Without a selected boss the popup still opens, without a description. The close button is
    // bound before this check so that the player can leave.
    if (!boss)
        return true;
    showVerticalText(*scene(), "nameLabel", boss->name);
    showVerticalText(*scene(), "levelLabel", levelText(int16_t(boss->level)));
    ChuangGongBossItem::showFigure(*scene(), "bossSprite", *boss);
    ZQTextBuilder skills;
    for (uint32_t id : boss->skills) {
        // A skill id that the manager doesn't know is left out, together with its line break.
        if (auto* skill = bosses->getSkillInfoById(int(id))) {
            skills.AppendString(format("%s: %s", skill->name(), skill->desc()), 0x663300);
            skills.AppendNewLine();
        }
    }
    fillPlaceholder(*scene(), "node_info", ZQText::Create(skills.GetText(), 450, 22, kInk));
    return true;
}

}

void addWorldBoss()
{
    adventureMode(kWorldBossAdventure) = { .panel = [] { return make<ChuangGongScene>(); },
        .badge =
            [] {
                auto* bosses = ChuangGongManager::Instance();
                // Negative numbers count as zero, which also keeps the subtraction from
                // overflowing. With a maximum of 5 and a count of 3, the badge gets 2.
                return HubBadge { std::max(bosses->getMaxCount(), 0) - std::max(bosses->getCount(), 0) };
            } };
    ViewRegistry::add<ChuangGongBossInfoDialog>(kBossChallengeInfoView);
}

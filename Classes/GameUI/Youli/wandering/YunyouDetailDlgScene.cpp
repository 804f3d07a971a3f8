// A stop on the wandering road. The popup shows the enemies at each level, and the cost and the reward of a fight.

#include "Base/TextIds.h"
#include "engine/draw/sprite.h"
#include "Extensions/ZQText.h"
#include "Framework/CGame.h"
#include "Framework/PendingPushes.h"
#include "Framework/Screen.h"
#include "Framework/TabStrip.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ThingIcon.h"
#include "Model/stage.pb.h"
#include "ModelManager/adventures/YunyouManager.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/things/ThingLookup.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

// The selected tab decides which level is shown, fought and refreshed. Switching tabs, a change of
// the player's data and new stage data all lead to refresh, which reads everything again from the
// managers.
class YunyouDetailDlgScene : public Screen {
public:
    bool init() override;
    void refresh() override;
    Point getTickerPosition() const override;

private:
    static YunyouManager* road() { return YunyouManager::Instance(); }
    static bool mayOpen(int level); // if false, also shows a tip that says why
    // Tabs count from 0 and levels from 1, so the first tab is level 1.
    int level() const { return m_tabs.selected() + 1; }
    void setUpTabs();
    void showAward(const stage::awardinfo* award);

    TabStrip m_tabs;
};

bool YunyouDetailDlgScene::init()
{
    if (!loadScene("publish/ui/youli/yunyou_bg.ccbi"))
        return false;
    setUpTabs();
    Cost::showFixedPrice(*scene(), "price");
    // Both buttons read level() when they're pressed, so they act on the tab selected at that
    // moment.
    bind({ { "closebtn", &Screen::close }, { "fightbtn", [this] { road()->sendRequestYunyouPK(level()); } },
        { "refreshbtn", [this] { road()->sendRequestYunyouRefresh(level()); } } });
    listen({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_CSC_YUNYOU_ALL_STAGE_INFO }, &Screen::refresh);
    return true;
}

// After a fight, selects the level of that fight. Otherwise selects the highest open level.
void YunyouDetailDlgScene::setUpTabs()
{
    const int open = road()->getCurStageOpenLevel(), fought = road()->getCurLevel();
    std::vector<TabStrip::Tab> tabs { { "prop_tab", kTextEasy }, { "practise_tab", kTextNormal },
        { "xianyuan_tab", kTextHard } };
    for (int level = 1; auto& tab : tabs) {
        scene()->setChildVisible(tab.holder, level <= open);
        // Each check keeps its own level by value. The increment happens here, after the line
        // above has used the same number, so the tabs get 1, 2 and 3.
        tab.mayOpen = [its = level++] { return mayOpen(its); };
    }
    m_tabs.setUp(*this, std::move(tabs), &Screen::refresh);
    // With level 2 open, a fight at level 1 selects tab 0. A fought level of 0 or 3 is out of
    // range, so the highest open level is taken, which is tab 1.
    m_tabs.select((fought >= 1 && fought <= open ? fought : open) - 1);
}

bool YunyouDetailDlgScene::mayOpen(int level)
{
    const int open = road()->getCurStageOpenLevel();
    // If level 2 is open, only level 3 can be refused, and the player has to win on normal. If
    // only level 1 is open, the tip asks for a win on easy, even when the hard tab was chosen.
    if (level > open)
        tip(open == 2 ? kTextWinOnNormalFirst : kTextWinOnEasyFirst);
    return level <= open;
}

void YunyouDetailDlgScene::refresh()
{
    auto* me = Character::Instance();
    auto& file = *scene();
    file.setLableTTF("yuanbao_num", me->getGoldString());
    // Stays disabled while stage data is awaited, so that a second refresh isn't requested in the
    // meantime.
    file.setBtnEnable("refreshbtn", !isPushPending(ZQCMD_CSC_YUNYOU_ALL_STAGE_INFO));
    // Counting starts at 2 because the first tab needs no update here. Tabs are only shown, never
    // hidden.
    for (int level = 2; auto* tab : { "practise_tab", "xianyuan_tab" })
        if (level++ <= road()->getCurStageOpenLevel()) // a level may have opened while the connection was lost
            file.setChildVisible(tab, true);
    auto* stage = road()->getCurStageInfo(level());
    // Without stage data, the gold, the refresh button and the tabs are up to date already, and
    // the rest keeps its former content.
    if (!stage)
        return;
    file.setLableBMFont("titlename", stage->name());
    fillPlaceholder(file, "avatorNode", Sprite::create(Pictures::card(stage->icon_key())));
    fillPlaceholder(
        file, "talkstring", ZQText::Create(stage->desc(), int(node("talkstring").getContentSize().width), 24, -1));
    file.setLableTTF("fight_num", format("%d/%d", road()->getFightTimes(), road()->getFightTotalTimes()));
    file.setLableTTF("fight_ability", int(stage->npc_fight_ability()));
    if (auto* cost = PveManager::Instance()->getDepleteById(stage->deplete_id())) {
        const int needed = int(cost->first_energy());
        // The cost comes first: a fight for 10 with 7 energy left reads 10/7 and is marked as
        // short.
        file.setLableTTF("jing_num", format("%d/%d", needed, me->getEnergy()));
        Cost::markShort(file, "jing_num", me->getEnergy() < needed);
    }
    showAward(PveManager::Instance()->getAwardById(stage->award_id()));
}

void YunyouDetailDlgScene::showAward(const stage::awardinfo* award)
{
    constexpr int kSlots = 3;
    for (int slot = 0; slot < kSlots; ++slot) {
        // A slot beyond the end of ex_first takes the entry with the same index from ex_repeat.
        // With one entry in ex_first, slot 0 shows that one, and slots 1 and 2 show entries 1 and
        // 2 of ex_repeat.
        auto* prize =
            award ? atIndex(slot < award->ex_first_size() ? award->ex_first() : award->ex_repeat(), slot) : nullptr;
        fillPlaceholder(*scene(), format("addGiftNode%d", slot + 1),
            prize ? ThingIcon::create(kStageAwardIcon, ThingLookup::stageAward(prize->type(), prize->id())) : nullptr);
    }
    // Without an award the slots get no icon, but the three amounts keep their former text.
    if (award) {
        scene()->setLableTTF("silver_num", format("%u", award->silver()));
        scene()->setLableTTF("charactor_exp", format("%u", award->user_exp()));
        scene()->setLableTTF("general_exp", format("%u", award->general_exp()));
    }
}

Point YunyouDetailDlgScene::getTickerPosition() const
{
    auto* game = CGame::Instance();
    // getScreenScale() is added as an offset here, not used as a factor: an offset of 0 and 20
    // gives 320 and 830.
    return game->getBorderType() == kPlainBorder ? Point { 320, 795 } : game->getScreenScale() + Point { 320, 810 };
}

}

// The popup's class is local to its file, so it can be opened by kWanderingStageView only after
// this call.
void addWanderingStage()
{
    ViewRegistry::add<YunyouDetailDlgScene>(kWanderingStageView);
}

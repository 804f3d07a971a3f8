/*
 * Presents the campaign's current stage and starts what the player chooses to do there. The
 * PveManager holds the location, and `refresh` looks up two records for it: the fixed row with
 * name, cost and rewards, and the player's own progress with stars and fights. It passes them to
 * the methods that fill the parts of the popup. When the waiting time ends, just the sweep part is
 * drawn again.
 */
#include "GameUI/pve/BattleDetailDlgScene.h"

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/draw/sprite.h"
#include "engine/text/bitmap_label.h"
#include "Extensions/ButtonFile.h"
#include "Framework/CGame.h"
#include "Framework/PendingPushes.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/GreyOut.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ThingIcon.h"
#include "GameUI/pve/PVEMapScene.h"
#include "GameUI/pve/SweepOffer.h"
#include "Model/stage.pb.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/things/ThingLookup.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

constexpr ButtonFile kSweepButton { "", "searchbtn", "searchlabel" };
constexpr int kAllStars = 3;

// Can be null if the current location has no stage, so the callers check the result.
const ZQStageInfo* currentStage()
{
    auto [chapter, map, stage] = PveManager::Instance()->getCurrentLocation();
    return PveManager::Instance()->getStageInfo(chapter, map, stage);
}

bool isCurrentStageFinished()
{
    auto [chapter, map, stage] = PveManager::Instance()->getCurrentLocation();
    return PveManager::Instance()->getStageFinished(chapter, map, stage);
}

}

bool BattleDetailDlgScene::init()
{
    if (!loadScene("publish/Common/UI/gkxq_xq.ccbi"))
        return false;
    scene()->runAnimationByName("Default Timeline");
    // `showAwards` overwrites this label, so the text from the scene file has to be saved before
    // the first refresh.
    m_firstAwardsCaption = node<BitmapLabel>("awardlabel").getString();
    node<ZQLabelTimer>("timernode").setListener(this);
    bind({ { "closebtn", &Screen::close }, { "fightbtn", &BattleDetailDlgScene::onFight },
        { "searchbtn", &BattleDetailDlgScene::onSearch }, { "compareBtn", &BattleDetailDlgScene::onCompare } });
    listen({ ZQCMD_CSC_USEREXPLORE_SYN }, &Screen::refresh);
    tellGuideOnEnter();
    return true;
}

void BattleDetailDlgScene::onEnter()
{
    // Resets the value before a new fight can start from here, so that one from an earlier battle
    // isn't carried over.
    ResultManager::Instance()->setStoryIDAfterBattle(0);
    Screen::onEnter();
}

Point BattleDetailDlgScene::getTickerPosition() const
{
    return tickerBelowTopBar();
}

void BattleDetailDlgScene::refresh()
{
    auto* campaign = PveManager::Instance();
    auto [chapter, map, index] = campaign->getCurrentLocation();
    auto* row = campaign->getStageInfoStatic(chapter, map, index);
    // Done before the check below, so a missing row leaves -1 here and not the id of the stage
    // shown before. `onCompare` reads this id again.
    campaign->setCurFightStageID(row ? int(row->id()) : -1);
    auto* stage = currentStage();
    if (!row || !stage)
        return;
    const bool finished = isCurrentStageFinished();
    showStage(*row, finished);
    showSweep(*stage, true);
    // While new player data is still on its way, the amounts on the screen may be out of date, so
    // another sweep has to wait.
    scene()->setBtnEnable(kSweepButton.button, !isPushPending(ZQCMD_CSC_USERINFO_SYN));
    auto* award = campaign->getAwardById(row->award_id());
    // Without an award row, an empty record is shown: the amounts become 0 and no thing is listed,
    // so nothing remains from another stage.
    showAwards(award ? *award : stage::awardinfo::default_instance(), *stage, finished);
}

void BattleDetailDlgScene::showStage(const stage::stageinfo& row, bool finished)
{
    constexpr float kHalfOfSweep = 88; // without the button for sweeping, this shift centres the other buttons
    const bool isStory = row.stage_type() == kStoryStage, isHidden = row.stage_type() == kHiddenStage;
    scene()->setChildVisible("compareccb", !isStory);
    scene()->setChildVisible("sweep", !isStory && !isHidden);
    // A hidden stage loses just the sweep button, so the rest moves by 88. A story stage also
    // loses the button for comparing and isn't shifted.
    node("actions").setPositionX(isHidden ? kHalfOfSweep : 0);
    scene()->setLableBMFont("fightlabel", isStory ? kTextStory : kTextFight);
    scene()->setLableBMFont("titlename", row.name());
    scene()->fitChildWidth("titlename", 340);
    scene()->setLableTTF("talkstring", row.desc());
    scene()->setLableTTF("fight_ability", row.npc_fight_ability());
    // Limits the figure's height to 270. One with a height of 360 is scaled by 0.75, and one with
    // a height of 200 keeps its size.
    if (auto* figure = fillPlaceholder(*scene(), "avatorNode", Sprite::create(Pictures::card(row.icon_key()))))
        figure->setScale(std::min(1.f, 270 / figure->getContentSize().height));
    // Until the stage is finished, the price is that of the first win, which has its own field.
    if (auto* cost = PveManager::Instance()->getDepleteById(row.deplete_id()))
        Cost::showPrice(*scene(), "jing_num", finished ? cost->energy() : cost->first_energy());
}

// `mayCool` is false when the timer has just run out. The button then shows the offer even if the
// Character still reports a wait.
void BattleDetailDlgScene::showSweep(const ZQStageInfo& stage, bool mayCool)
{
    auto* me = Character::Instance();
    const SweepOffer offer(stage);
    // Restores the normal look first, because an earlier call may have greyed the button out.
    // Below, two stars are enough to grey it out again, even if there are fights left.
    setLook(*scene(), kSweepButton, ButtonLook::Jade);
    if (stage.m_stars < kAllStars || offer.shownCount() == 0)
        greyOut(*scene(), kSweepButton);
    // The wait matters only if the stage can still be fought. With 3 of 10 fights used, the timer
    // is shown. With 10 of 10 used and fewer fights left than `m_fightsMaxStatic`, the label shows
    // the sweep offer in spite of the wait.
    const bool cooling = mayCool && me->isNeedWaitingChallengeBat()
        && (stage.m_fightsUsed < stage.m_fightsMax || stage.m_fightsLeft >= stage.m_fightsMaxStatic);
    scene()->setLableBMFont("searchlabel",
        cooling ? StringManager::GetString(kTextResting) : StringManager::Format(kTextSweep, offer.shownCount()));
    scene()->fitChildWidth("searchlabel", 146);
    scene()->setChildVisible("timernode", cooling);
    scene()->setChildVisible("yuanbaonode", cooling || offer.costsGold());
    if (cooling)
        scene()->setLabelTimerCnt("timernode", me->getWaitingTime());
    // A limited stage shows the used and the allowed fights, such as "3/10".
    scene()->setLableTTF("fight_num",
        offer.isLimited() ? format("%d/%d", stage.m_fightsUsed, offer.fightsAllowed)
                          : StringManager::GetString(kTextNoFightLimit));
}

void BattleDetailDlgScene::onTimeOver(int)
{
    if (auto* stage = currentStage())
        showSweep(*stage, false);
}

void BattleDetailDlgScene::showAwards(const stage::awardinfo& award, const ZQStageInfo& stage, bool finished)
{
    // A story stage that already has a star pays nothing when it is played again, so its three
    // amounts are shown as 0.
    const bool onlyRetold = stage.m_type == kStoryStage && stage.m_stars > 0;
    scene()->setLableTTF("silver_num", onlyRetold ? 0 : award.silver());
    scene()->setLableTTF("charactor_exp", onlyRetold ? 0 : award.user_exp());
    scene()->setLableTTF("general_exp", onlyRetold ? 0 : award.general_exp());
    // The caption from the scene file fits only while the first awards can still be won and there
    // are some.
    scene()->setLableBMFont("awardlabel",
        !finished && !award.ex_first().empty()
            ? m_firstAwardsCaption
            : ZQStringTool::GetPveSectionLabelStr(StringManager::GetString(kTextFirstWin)));
    for (int index = 0; index < 3; ++index) {
        auto* entry = atIndex(index < award.ex_first_size() ? award.ex_first() : award.ex_repeat(), index);
        auto thing = entry ? ThingLookup::stageAward(int(entry->type()), int(entry->id())) : Thing {};
        // The nodes are numbered from 1, so index 0 belongs to "addGiftNode1".
        fillPlaceholder(*scene(), format("addGiftNode%d", index + 1),
            thing.kind == kIconNothing ? nullptr : ThingIcon::create(kStageAwardIcon, thing));
    }
}

void BattleDetailDlgScene::onFight()
{
    GuideManager::Instance()->setGuideVisible(false);
    PveManager::Instance()->onFight();
}

void BattleDetailDlgScene::onSearch()
{
    // Works out the offer again at the tap, so the number of sweeps matches the progress at that
    // moment and not at the last redraw.
    if (auto* stage = currentStage())
        PveManager::Instance()->onSearch(SweepOffer(*stage).count);
}

void BattleDetailDlgScene::onCompare()
{
    close();
    // The comparison must know the stage before its popup opens. The id is the one that `refresh`
    // stored.
    BattleArrayManager::Instance()->setBattleArrayCmpDlgType(0, PveManager::Instance()->getCurFightStageID());
    CGame::Instance()->ShowPopup(kFormationCompareView);
}

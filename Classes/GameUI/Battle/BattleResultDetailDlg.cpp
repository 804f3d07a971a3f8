/*
 * Runs the result dialog as a chain of callbacks. init() places the title, the gains and either
 * the drops or the advice for a defeat, and adds all buttons hidden. When the gains panel reports
 * back, onShowGenCompleted() lets the drops fall or brings in the advice, and then showButtons()
 * reveals the remaining buttons. A timer from onEnter() also leads to showButtons(), which
 * therefore acts only once. Last come the prizes, the new level or title, and the guide.
 */
#include "GameUI/Battle/BattleResultDetailDlg.h"

#include "Base/TextIds.h"
#include "Battle/BattleMovie.h"
#include "engine/action/actions.h"
#include "engine/action/scheduler.h"
#include "engine/draw/frame.h"
#include "engine/ui/button.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/Battle/BattleResultPanels.h"
#include "GameUI/Battle/ResultParts.h"
#include "GameUI/common/Placeholders.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/News.h"
#include "ModelManager/people/FriendManager.h"

using namespace engine;
using CProto::eBattleType;

namespace {

constexpr auto kDefeatAdviceFile = "publish/Common/UI/jianglikuang_shibai.ccbi";
constexpr ButtonFile kAdviceButton { "publish/Common/UI/result_btn.ccbi", "button", "label" };

struct FollowUpFace {
    FollowUp action;
    STR_CONST caption;
    ButtonLook look = ButtonLook::Jade;
    const char* icon = nullptr;
};
// addButton() dereferences the row it finds, so each follow-up that can be placed needs one here.
// The rows with an icon are the advice tiles, which ignore `look`; the others ignore `icon`.
constexpr FollowUpFace kFollowUpFaces[] = {
    { FollowUp::Close, kTextClose, ButtonLook::Slate },
    { FollowUp::Again, kTextAgain },
    { FollowUp::Next, kTextNext, ButtonLook::Gold },
    { FollowUp::Replay, kTextReplay },
    { .action = FollowUp::Formation, .caption = kTextFormation, .icon = "publish/Common/UI/buzhen.png" },
    { .action = FollowUp::Equipment, .caption = kTextEquipmentAdvice, .icon = "publish/Common/UI/lianqi.png" },
    { .action = FollowUp::Enchantment, .caption = kTextWards, .icon = "publish/Common/UI/jiejie.png" },
    { .action = FollowUp::Practice, .caption = kTextPractice, .icon = "publish/Common/UI/huoban.png" },
};

void bringIn(const std::vector<ZQCCBNode*>& buttons, const char* timeline)
{
    for (auto* button : buttons) {
        button->setVisible(true);
        button->runAnimationByName(timeline);
    }
}

// Clears the first-entry flag of the current stage, but only after a stage battle whose result has
// been received, and only if the flag is still set.
void noteStageEntered()
{
    auto* result = ResultManager::Instance();
    auto* campaign = PveManager::Instance();
    auto [chapter, map, index] = campaign->getCurrentLocation();
    auto* stage = campaign->getStageInfo(chapter, map, index);
    if (result->getBattleType() == eBattleType::stage && result->getHasReceived() && stage && stage->m_firstIn)
        campaign->clearStageFirstInFlag(chapter, map, index);
}

void showTowerPrize()
{
    auto* result = ResultManager::Instance();
    auto* campaign = PveManager::Instance();
    campaign->setAwardStageId(result->getStageID());
    campaign->setAwardTipType(kExtraAwardTip);
    campaign->setAwardStageType(int(eBattleType::tower));
    CGame::Instance()->ShowPopup(kPrizeView);
    // These two values are reset as soon as ShowPopup() returns, so whatever the prize view needs
    // from them must be read during that call.
    result->setStageID(-1);
    campaign->setAwardStageType(-1);
}

}

bool BattleResultDetailDlg::init()
{
    if (!loadScene("publish/Common/UI/jesuan2ji.ccbi"))
        return false;
    m_music = resultMusic();
    // Back to normal speed, so that the delays of this dialog last as many seconds as they say.
    Scheduler::get().setTimeScale(1);
    const auto end = BattleEnd::last();
    fillPlaceholder(*scene(), "panelpos0", make<BattleResultTitle>());
    fillPlaceholder(*scene(), "panelpos1",
        make<BattleResultInfoGenPanel>(Callback(this, &BattleResultDetailDlg::onShowGenCompleted)));
    // After a defeat m_drops stays null, which is how onShowGenCompleted() knows that there are no
    // drops to wait for.
    if (end.lost)
        fileInPlaceholder(*scene(), "panelpos2", kDefeatAdviceFile).setAnchorPoint({});
    else
        m_drops = fillPlaceholder(*scene(), "panelpos2", make<BattleResultItemPanel>());
    for (auto button : followUpsOfResult(end))
        addButton(button);
    noteStageEntered();
    return true;
}

// Advice goes into the defeat panel and the rest into the scene itself. The two kinds are kept in
// separate vectors because they appear at different times and with different timelines.
void BattleResultDetailDlg::addButton(PlacedFollowUp placed)
{
    auto& face = *firstWith(kFollowUpFaces, &FollowUpFace::action, placed.action);
    const bool advises = placed.place >= kFirstAdvicePlace;
    auto& panel = advises ? fileInPlaceholder(*scene(), "panelpos2", kDefeatAdviceFile) : *scene();
    auto& file = advises ? kAdviceButton : kWideButton;
    auto& button = fileInPlaceholder(panel, format("btnpos%d", placed.place), file.path);
    if (advises)
        button.with<Button>(file.button, [&](Button& tile) { tile.setBackgroundFrame(FrameCache::find(face.icon)); });
    else
        setLook(button, file, face.look);
    button.setLableBMFont(file.caption, face.caption);
    // Copies the action, since `placed` no longer exists when the button is pressed.
    button.bind(this, { { file.button, [action = placed.action] { follow(action); } } });
    // bringIn() makes it visible later.
    button.setVisible(false);
    (advises ? m_advice : m_buttons).push_back(&button);
}

void BattleResultDetailDlg::onEnter()
{
    constexpr float kLatestButtons = 5;
    Screen::onEnter();
    // A fallback in case the chain of callbacks takes too long. Normally the chain wins: the gains
    // panel takes 0.9 s, and four drops with a new level take another 3.11 s, about 4 s in all.
    runAction(Sequence::create(
        Delay::create(kLatestButtons), Call::create(Callback(this, &BattleResultDetailDlg::showButtons))));
}

void BattleResultDetailDlg::onExit()
{
    Screen::onExit();
    ResultManager::Instance()->clearStoryInBattle();
    ZQTipManager::Instance()->SetBlockTipShow(false);
    BattleMovie::Instance()->setInBattle(false);
}

void BattleResultDetailDlg::onShowGenCompleted()
{
    Callback completed(this, &BattleResultDetailDlg::showButtons);
    if (m_drops)
        return m_drops->showItems(Callback(this, &BattleResultDetailDlg::shake), completed);
    // After a defeat, the advice comes first and the other buttons follow half a second later.
    bringIn(m_advice, "Default Timeline");
    runAction(Sequence::create(Delay::create(0.5f), Call::create(completed)));
}

void BattleResultDetailDlg::shake()
{
    // The second step scales to exactly 1 rather than by a factor, so repeated shakes don't add
    // up. One takes 0.1 s, and the drops land 0.4 s apart.
    runAction(Sequence::create(ScaleBy::create(0.01f, 1.05f), ScaleTo::create(0.09f, 1)));
}

void BattleResultDetailDlg::showButtons()
{
    // Both the chain of callbacks and the timer from onEnter() end here. Without this guard, the
    // second call would replay the fade-in and open the prize again.
    if (std::exchange(m_buttonsShown, true))
        return;
    bringIn(m_buttons, "fadein");
    auto* result = ResultManager::Instance();
    // Asks the ResultManager, not BattleMovie. This dialog also shows the results of dates with generals, for which
    // BattleMovie would return the type of an earlier battle.
    const auto fight = result->getBattleType();
    const bool won = result->getResultFlag() >= 0;
    if (won && fight == eBattleType::tower && result->getCurExAwardInfo())
        showTowerPrize();
    else if (won && fight == eBattleType::friendDuel && Character::Instance()->getShare())
        FriendManager::Instance()->checkShowFriendPKWin();
    showWhatHasWaited();
}

void BattleResultDetailDlg::showWhatHasWaited()
{
    // Must come before the test below, which depends on whether the level-up screen is open.
    showNewLevelAndTitle();
    auto* guide = GuideManager::Instance();
    // While the level-up screen is open, a running guide belongs to that screen. So the guide isn't told that this
    // dialog has opened.
    if (!guide->isGuideShow() || !openView(kLevelUpView))
        guide->onViewChange(0, kBattleResultView);
}

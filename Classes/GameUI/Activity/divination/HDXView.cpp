// The panel of the divination. The player shakes the device or taps a tube of fortune sticks until a stick falls out.

#include "Base/AudioManager.h"
#include "Base/TextIds.h"
#include "Base/TimeText.h"
#include "Base/ZQStringTool.h"
#include "engine/action/actions.h"
#include "engine/base/clock.h"
#include "engine/base/format.h"
#include "engine/base/random.h"
#include "Framework/CGame.h"
#include "Framework/PendingPushes.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/Activity/divination/FortuneSign.h"
#include "GameUI/Activity/divination/HDXAwardDlg.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Hub.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ResultDropItem.h"
#include "Model/activity.pb.h"
#include "ModelManager/activities/ActivityManager.h"
#include "ModelManager/activities/HDXManager.h"
#include "ModelManager/adventures/VuzudIVArevovu.h"
#include "ModelManager/Character.h"
#include "ModelManager/EventIds.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "network/commands/Replies.h"

#include <cmath>

using namespace CProto;
using namespace engine;

namespace {

// In the coordinates of the panel. The rattle appears here, and the flying stick ends here.
constexpr Point kAboveTheTube { 0, 100 };

HDXManager* divination()
{
    return HDXManager::Instance();
}

// Runs a draw from the first shake or tap to the drawn stick. A shake leads from kIdle to kShaken,
// and to kBusy if it goes on for half a second, while enough taps lead to kBusy directly. The
// result comes back through the DivinationListener methods, for which the panel registers with
// HDXManager while it's on stage. onDivinationResult() then either shows the stick, which keeps
// the panel busy, or makes it idle again.
class HDXView : public HubPanel, public DivinationListener {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void refresh() override;
    void didAccelerate(double x, double y, double z, double) override;

    void onDivinationResult(bool animate) override;
    void hideGuaResult() override;

private:
    enum DEAL_STATE { kIdle, kShaken, kBusy }; // kBusy: waiting for the server, or showing the stick
    struct Tilt {
        double x = 0, y = 0, z = 0;
        bool operator==(const Tilt&) const = default;
    };

    void setDealState(DEAL_STATE state);
    void onShake(double amount);
    void onShakingCountDown(float);
    void onTubeTapped();
    void requestDivination();
    void showGua(E_HDX_TYPE sign, bool animate);
    void throwStick(E_HDX_TYPE sign);
    void onQianAniOver();
    void say(const std::string& text);
    void showShakeMsg(const std::string& text);

    void updateVipLine();
    void updateReward();
    void updateActivityTime();

    DEAL_STATE m_state = kIdle;
    // Taps since the last request. Only requestDivination() sets it back to 0.
    int m_tapCount = 0;
    // The previous sample of the accelerometer. All zeros means that there is none yet.
    Tilt m_tilt;
    bool m_shaking = false; // whether the accelerometer's last sample counted as a shake
    WeakRef<FortuneSign> m_sign;
    // Both nodes remove themselves at the end of their actions, so these references can become
    // empty at any time and have to be checked.
    WeakRef<Node> m_flyingStick, m_rattle;
    std::vector<WeakRef<ResultDropItem>> m_prizes;
};

// Also works if the node has already removed itself or was never created.
void takeOffStage(WeakRef<Node>& node)
{
    if (node)
        node->removeFromParent();
    node = nullptr;
}

bool HDXView::init()
{
    if (!loadScene("publish/ui/youli/yaoqian.ccbi"))
        return false;
    scene()->startTalkLabel("talk", 30);
    Cost::showFixedPrice(*scene(), "price");
    // Wraps an action so that the state is checked at the time of the tap, not when the button is
    // bound. The actions are plain function pointers, so they can't capture anything.
    auto unlessBusy = [this](void (*action)()) {
        return [this, action] {
            if (m_state != kBusy)
                action();
        };
    };
    bind({ { "btn_tip", &HDXView::onTubeTapped },
        { "btn_award", unlessBusy([] { CGame::Instance()->ShowPopup(kDivinationRewardsView); }) },
        { "vip_add_time", unlessBusy([] { divination()->requestHDXGoldBuy(); }) },
        { "btn_vip", [] { CGame::Instance()->ShowPopup(kVipView); } } });
    listen({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_CSC_HDX_SYNC }, &Screen::refresh);
    setAccelerometerEnabled(true);
    // Call this only once, because it appends to m_prizes without clearing it.
    updateReward();
    updateActivityTime();
    return true;
}

// Forgets the last sample, so that a device moved while the panel was away doesn't count as
// shaken. Then it shows a stick that is still waiting for a decision, without the animation, or
// goes back to idle.
void HDXView::onEnter()
{
    HubPanel::onEnter();
    m_tilt = {};
    m_shaking = false;
    onDivinationResult(false);
    divination()->setView(this);
}

// Takes the panel out of the manager first, so that no result is delivered to a panel that is off
// stage.
void HDXView::onExit()
{
    divination()->setView(nullptr);
    HubPanel::onExit();
}

// All changes of m_state go through here, so that the countdown and the buttons fit it. Without
// the unschedule(), a countdown begun by a shake could still fire after a tap has already sent the
// request, and send another.
void HDXView::setDealState(DEAL_STATE state)
{
    m_state = state;
    if (state != kShaken)
        unschedule(&HDXView::onShakingCountDown);
    for (auto& prize : m_prizes)
        prize->setBtnEnable(state != kBusy);
}

void HDXView::didAccelerate(double x, double y, double z, double)
{
    if (m_state == kBusy)
        return;
    // Stores the new sample and compares it with the one before. From (0.1, 0, -1) to (0.5, 0.3,
    // -0.9) the changes add up to 0.4 + 0.3 + 0.1 = 0.8, which is enough for a shake. The first
    // sample has nothing to be compared with and is only stored.
    if (const auto last = std::exchange(m_tilt, { x, y, z }); last != Tilt {})
        onShake(std::abs(x - last.x) + std::abs(y - last.y) + std::abs(z - last.z));
}

void HDXView::onShake(double amount)
{
    constexpr double kEnough = 0.7; // the smallest change of acceleration that counts as a shake, in g
    constexpr float kToKeepShaking = 0.5f;
    // Updated before the state is checked, because onShakingCountDown() needs the newest value. A
    // single jerk is over by then, so its flag is false again.
    m_shaking = amount > kEnough;
    if (!m_shaking || m_state != kIdle)
        return;
    setDealState(kShaken);
    scene()->runSubCCBAnimationByName("qiantong", "nudge");
    scheduleOnce(&HDXView::onShakingCountDown, kToKeepShaking);
}

// Draws only if the device is still being shaken when the time is up. Otherwise the panel becomes
// idle, and the player gets one of three hints, whose text ids must follow each other.
void HDXView::onShakingCountDown(float)
{
    if (m_shaking)
        return requestDivination();
    setDealState(kIdle);
    showShakeMsg(StringManager::GetString(kTextFirstShakeHint + Random::next() % 3));
}

void HDXView::onTubeTapped()
{
    constexpr int kTapsToLoosen = 3, kTapsToDraw = 6;
    if (m_state == kBusy)
        return;
    // The sixth tap draws a stick. The first five only nudge the tube, and the third also says
    // that a stick is loose. Taps count during a shake too.
    if (++m_tapCount >= kTapsToDraw)
        return requestDivination();
    if (m_tapCount == kTapsToLoosen)
        say(StringManager::GetString(kTextStickLoose));
    scene()->runSubCCBAnimationByName("qiantong", "nudge");
    // Only one rattle is on stage at a time. It removes itself after 7 seconds, and a later tap
    // can then create a new one.
    if (m_state != kIdle || m_rattle)
        return;
    if ((m_rattle = ZQCCBNode::create("publish/ui/youli/yaoqian_yaoyao.ccbi"))) {
        m_rattle->setPosition(kAboveTheTube);
        addChild(m_rattle);
        m_rattle->runAction(Sequence::create(Delay::create(7), RemoveSelf::create()));
    }
}

void HDXView::requestDivination()
{
    // Becomes busy before the request is sent, so a result that comes back during the call isn't
    // overwritten. This also stops the countdown of a shake.
    setDealState(kBusy);
    takeOffStage(m_rattle);
    m_tapCount = 0;
    scene()->runSubCCBAnimationByName("qiantong", "shake");
    divination()->requestDivination();
}

void HDXView::say(const std::string& text)
{
    scene()->setLableTalk("talk", false, text, false, -1);
}

// Waits its turn: the message is dropped if the label is still writing an earlier one, whereas
// say() replaces that text at once.
void HDXView::showShakeMsg(const std::string& text)
{
    if (scene()->isTalkOver("talk"))
        say(text);
}

// Used for the server's answer, with animation, and for entering the panel, without it. Having no
// stick is normal on entering, so the message about it appears only after an actual attempt.
void HDXView::onDivinationResult(bool animate)
{
    constexpr int kStepOfTheSign = 4;
    const auto sign = divination()->getDivinationRet();
    if (!sign) {
        hideGuaResult();
        if (animate)
            showShakeMsg(StringManager::GetString(kTextNoStickFell));
        return;
    }
    showGua(*sign, animate);
    if (auto* guide = GuideManager::Instance(); guide->showId() == kDivinationGuide)
        guide->onViewChange(0, kActivityView, kStepOfTheSign);
}

void HDXView::showGua(E_HDX_TYPE sign, bool animate)
{
    // The node is created for the first stick and used again for later ones. If that fails, the
    // panel becomes idle, because a busy panel without buttons to answer would stay stuck.
    if (!m_sign) {
        if (!(m_sign = make<FortuneSign>()))
            return setDealState(kIdle);
        addChild(m_sign, 1);
    }
    setDealState(kBusy);
    scene()->setBtnEnable("btn_tip", false);
    m_sign->show(sign);
    m_sign->setVisible(true);
    if (animate)
        throwStick(sign);
}

// Hides the sign that showGua() has just shown and brings it back when the stick has arrived,
// after 0.5 + 0.7 = 1.2 seconds. If the stick can't be created, the sign appears at once.
void HDXView::throwStick(E_HDX_TYPE sign)
{
    takeOffStage(m_flyingStick);
    auto* stick = ZQCCBNode::create("publish/ui/youli/yaoqiang_qian.ccbi");
    if (!stick)
        return onQianAniOver();
    m_flyingStick = stick;
    addChild(stick, 1);
    stick->setSpriteFrame("gua_name", FortuneSign::stickFrame(sign));
    // The tube belongs to the scene but the stick to the panel, so the starting point is converted
    // through world coordinates.
    stick->setPosition(toNodeSpace(node("qiantong").toWorldSpace({})));
    stick->runAction(Sequence::create(MoveTo::create(0.5f, kAboveTheTube), Delay::create(0.7f),
        Call::create(Callback(this, &HDXView::onQianAniOver)), RemoveSelf::create()));
    AudioManager::Instance()->PlayEffect("yaoqianyinx");
    m_sign->setVisible(false);
}

// Needs m_sign, which showGua() creates before it throws the stick. hideGuaResult() removes the
// stick and with it this pending call, so a hidden sign doesn't reappear.
void HDXView::onQianAniOver()
{
    m_sign->setVisible(true);
    m_sign->scene()->runAnimationByName("Default Timeline");
}

// Undoes showGua(), including the disabled tube button. It can be called when no stick is shown.
void HDXView::hideGuaResult()
{
    setDealState(kIdle);
    takeOffStage(m_flyingStick);
    if (m_sign)
        m_sign->setVisible(false);
    scene()->setBtnEnable("btn_tip", true);
}

void HDXView::refresh()
{
    scene()->setLableTTF("own_gold", Character::Instance()->getGoldString());
    scene()->setLableTTF("own_silver", Character::Instance()->getSilverString());
    scene()->setChildVisible("grp_award", divination()->hasAward());
    // If either number is negative, the label keeps its previous text.
    if (const int used = divination()->getTimesPerdayUsed(), allowed = divination()->getTimesPerday();
        used >= 0 && allowed >= 0)
        scene()->setLableTTF("times", format("%d/%d", used, allowed));
    updateVipLine();
}

void HDXView::updateVipLine()
{
    const int firstLevel = divination()->getVipAddFirstLv();
    const bool mayBuy = Character::Instance()->getVipLevel() >= firstLevel;
    scene()->setChildVisible("yes_vip", mayBuy);
    scene()->setChildVisible("no_vip", !mayBuy);
    // Below the required level the panel shows only where buying begins, and the labels and the
    // button for buying aren't updated.
    if (!mayBuy)
        return scene()->setSpriteFrame("vip_begin", vipFrame(firstLevel));
    scene()->setLableTTF(
        "vip_times", format("%d/%d", divination()->getTimesPerdayVip(), divination()->getVipTimesMax()));
    scene()->setBtnEnable("vip_add_time", !isPushPending(ZQCMD_CSC_HDX_SYNC));
    // Measured after the new text is set. A text 40 wide gives x = 522 - 20 = 502, so the group
    // moves left as the text grows.
    scene()->setChildPosX("yes_vip", 522 - scene()->getChildContentSize("vip_times").width / 2);
}

// The rewards of all sticks are in the first stick's row of the table, in the form "[type-id][type-id]".
void HDXView::updateReward()
{
    auto* first = VuzudIVArevovu::Instance()->getHDXByIndex(0);
    if (!first)
        return;
    int place = 0;
    // With both brackets turned into "[", "[1-20][2-30]" becomes "[1-20[[2-30[", and splitting
    // gives "1-20", "2-30" and empty pieces. Those fail the check for two numbers and are skipped.
    for (auto& piece : ZQStringTool::Split(ZQStringTool::Replace(first->des(), "]", "["), "[")) {
        auto numbers = ZQStringTool::Split(piece, "-");
        std::erase(numbers, "");
        if (numbers.size() != 2)
            continue;
        // The place is counted before the prize is created, so a prize that fails leaves its place
        // empty and the next one doesn't move up. Prizes beyond the places in the scene are
        // skipped.
        const auto holder = format("item%d", ++place);
        auto* prize = scene()->hasMember(holder) ? ResultDropItem::create(ResultDropItem::kDivination) : nullptr;
        if (!prize || !prize->setItemBaseInfo(unsigned(atoi(numbers[1].c_str())), atoi(numbers[0].c_str())))
            continue;
        prize->setNum(0);
        m_prizes.push_back(fillPlaceholder(*scene(), holder, prize));
    }
}

void HDXView::updateActivityTime()
{
    auto dates = GlobalManager::Instance()->getHDXLastDate();
    if (dates.from.empty() || dates.to.empty())
        dates = { "20141202235959", "20141101000001" };
    const auto from = ZQStringTool::svrDateToShort(dates.from), to = ZQStringTool::svrDateToShort(dates.to);
    if (!from.empty() && !to.empty())
        scene()->setLableTTF("day", format("%s-%s", from, to));
    if (to.empty())
        return;
    // Calculated once, when the panel is created, so the label doesn't count down while the panel
    // is open.
    const auto left = ZQStringTool::GetSecsByFormatTimeString(dates.to) - int64_t(Clock::seconds());
    scene()->setLableTTF("left_day", left <= 0 ? StringManager::GetString(kTextOver) : durationText(left));
}

}

void addDivination()
{
    activityPanel(kDivinationPanel) = { .create = [](int) { return make<HDXView>(); } };
    // The badge shows how many draws are left, and the activity counts as news while that number
    // is above zero.
    activityMarks(kDivinationEvent) = { .badge = [] { return HubBadge { divination()->getLeftTimes() }; },
        .news = [] { return divination()->getLeftTimes() > 0; } };
    ViewRegistry::add<HDXAwardDlg>(kDivinationRewardsView);
    onReply(&HDXManager::parseZQCMD_CSC_HDX_SYNC);
    // After a reconnect, shows the fortune stick that the player has drawn. The reply that usually does so may be lost.
    onResynced([] { divination()->showSign(); });
    onReply(&HDXManager::parseZQCMD_CSC_HDX_DIVINATION);
    onReply(&HDXManager::parseZQCMD_CSC_HDX_DIVINATION_USE);
}

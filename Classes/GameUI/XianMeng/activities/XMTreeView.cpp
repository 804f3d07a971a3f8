// The wishing tree with its three peaches, and the popup that explains the tree or the league's guardian beasts.

#include "Base/TextIds.h"
#include "Base/TimeText.h"
#include "engine/action/actions.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/CCBCommonView.h"
#include "GameUI/XianMeng/activities/LeagueActivityParts.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/league/XMTreeManager.h"
#include "network/commands/Replies.h"

using namespace engine;

namespace {

constexpr float kSlowestPace = 10; // the longest time between updates, in seconds

struct PeachLook {
    const char* frame = nullptr; // null keeps the old picture
    std::string text = {};
};

// Picks the picture and text for a peach from its state and the time left. It's called again at
// each refresh, which is what makes the countdown in the text move.
PeachLook lookOf(const XMTreeManager::Peach& peach)
{
    // 3725 seconds become 1, 2 and 5: hours, minutes and seconds.
    auto timed = [seconds = peach.wait.left()](STR_CONST text) {
        return StringManager::Format(text, seconds / 3600, seconds / 60 % 60, seconds % 60);
    };
    switch (peach.state) {
    case XMTreeManager::kNoPeach:
        return { "hui.png",
            peach.wait.isOver() ? StringManager::GetString(kTextNoPeachYet)
                                : StringManager::Format(kTextPeachBuds, peach.wait.left()) };
    case XMTreeManager::kMonkey: return { "hong.png", timed(kTextPeachMonkey) };
    case XMTreeManager::kRipening: return { "huang.png", timed(kTextPeachRipens) };
    case XMTreeManager::kGone: return { "hui.png", StringManager::GetString(kTextPeachGone) };
    // Covers kNoPlace, whose node showPeach hides, so an empty text and no picture will do.
    default: return {};
    }
}

// Shows the tree from XMTreeManager's data and sends the player's chores to the server. The timer
// doesn't run until the first tree info has come. From then on, updateTime redraws the screen each
// second, or asks for the tree again once a peach is due.
class XMTreeView : public CCBCommonView {
public:
    bool init() override
    {
        if (!initCCBRoot("publish/xianmeng/xm_shenshu01.ccbi"))
            return false;
        m_music = "xianmeng";
        namespace requests = DataPacketFactory;
        bind("btn_back", LeagueActivityParts::backToLeague, kTouchUp);
        bind(
            "btn_detail", [] { LeagueActivityParts::explain("publish/xianmeng/tip_shuoming.ccbi"); }, kTouchUp);
        bind(
            "btn_water", [=] { requests::Send_ZQCMD_CSC_LEAGUE_MAGICTREE_IRRIGATE(); }, kTouchUp);
        bind(
            "btn_pick", [=] { requests::Send_ZQCMD_CSC_LEAGUE_MAGICTREE_PICKPEACH(); }, kTouchUp);
        // All three monkeys send the same request, which doesn't say whose button was tapped.
        for (auto* monkey : { "btn_monkey_01", "btn_monkey_02", "btn_monkey_03" })
            bind(
                monkey, [=] { requests::Send_ZQCMD_CSC_LEAGUE_MAGICTREE_MONKEY_EXPEL(); }, kTouchUp);
        // Picking counts down from its limit, so its bar starts full.
        scene()->setProgress("progress_pick", 100);
        listen({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_CSC_LEAGUE_ATTR_SYNC }, &Screen::refresh);
        listen({ ZQCMD_CSC_LEAGUE_MAGICTREE_INFO }, [this] {
            // If the server hasn't updated a peach whose time is up, requests the tree again, but less and less often.
            m_pace = XMTreeManager::Instance()->isPeachDue() ? std::min(m_pace + 1, kSlowestPace) : 1;
            schedule(&XMTreeView::updateTime, m_pace);
        });
        requestOnOpen(*this, [] { XMTreeManager::Instance()->askForTreeInfo(); });
        return true;
    }

    void refresh() override
    {
        auto& tree = *XMTreeManager::Instance();
        LeagueActivityParts::showFunds(*scene());
        scene()->setLableBMFont("levelLabel", XianMengDPManager::Instance()->getMyBuildingLevel(CProto::eMagicTree));
        // The two counts run in opposite directions: water.count is what has been done and rises
        // to its limit, while pick.count is what's left and falls to 0.
        showChore("water", tree.water, tree.water.count < tree.water.limit);
        showChore("pick", tree.pick, tree.pick.count > 0);
        for (int number = 0; auto& peach : tree.peaches)
            showPeach(++number, peach);
    }

private:
    void updateTime(float)
    {
        if (!XMTreeManager::Instance()->isPeachDue())
            return refresh();
        // Keeps further requests from going out before the reply. The listener in init starts the
        // timer again.
        unschedule(&XMTreeView::updateTime);
        XMTreeManager::Instance()->askForTreeInfo();
    }

    // The name is part of four node names, such as label_water_num, progress_water,
    // label_water_time and btn_water, so the scene file must have all four for each chore. A count
    // of 3 with a limit of 5 shows "3/5" and a bar at 60 percent.
    void showChore(const std::string& name, const XMTreeManager::Chore& chore, bool isLeft)
    {
        scene()->setLableTTF("label_" + name + "_num", format("%d/%d", chore.count, chore.limit));
        LeagueActivityParts::rollBar(
            *scene(), "progress_" + name, LeagueActivityParts::percentOf(chore.count, chore.limit));
        scene()->setLableTTF("label_" + name + "_time", clockText(chore.wait.left()));
        scene()->setChildVisible("label_" + name + "_time", isLeft);
        // The button needs both: something left to do and no wait. When nothing is left, the clock
        // is hidden as well.
        scene()->setBtnEnable("btn_" + name, isLeft && chore.wait.isOver());
    }

    void showPeach(int number, const XMTreeManager::Peach& peach)
    {
        const auto slot = format("node_monkey_0%d", number);
        const auto look = lookOf(peach);
        scene()->setChildVisible(slot, peach.state != XMTreeManager::kNoPlace);
        if (look.frame)
            scene()->setSpriteFrame(format("sprite_monkey_bg_0%d", number), look.frame);
        scene()->setLableTTF(format("label_monkey_text_0%d", number), look.text);
        showMonkey(node(slot), node<Control>(format("btn_monkey_0%d", number)), peach.state == XMTreeManager::kMonkey);
    }

    // Starts or stops the monkey's pulsing and its effect. The effect's node, found by its tag,
    // doubles as the record of whether they're already running.
    static void showMonkey(Node& slot, Control& monkey, bool isThere)
    {
        constexpr int kRustleTag = 123;
        monkey.setEnabled(isThere);
        monkey.setVisible(isThere);
        auto* rustle = slot.getChildByTag(kRustleTag);
        // Nothing has changed if both or neither are there. Refreshes come every second, so
        // without this test the pulse would start over each time.
        if (isThere == (rustle != nullptr))
            return;
        // Also needed when a monkey appears: if the effect file couldn't be loaded, no child marks
        // the monkey as shown, the next refresh gets here again, and a second pulse would be added
        // to the first.
        monkey.stopAllActions();
        if (rustle)
            return rustle->removeFromParent();
        // Grows to 1.3 and shrinks back to 1, half a second each way. The scales are absolute, so
        // a pulse that was cut off halfway doesn't make the next one larger.
        monkey.runAction(RepeatForever::create(Sequence::create(
            EaseIn::create(ScaleTo::create(0.5f, 1.3f), 2), EaseOut::create(ScaleTo::create(0.5f, 1), 2))));
        if (auto* effect = ZQCCBNode::create("publish/xianmeng/xm_hou_texiao1.ccbi"))
            slot.addChild(effect, -10, kRustleTag);
    }

    float m_pace = 1; // the seconds between updates
    LoadedSheets m_sheets { LeagueActivityParts::kSheet };
};

// One class serves every explanation. The scene file's name is read from XianMengDPManager in
// init, so it has to be set there before the popup is opened.
class XMTreePopupView : public CCBCommonView {
public:
    bool init() override
    {
        if (!initCCBRoot(XianMengDPManager::Instance()->getIntroducefilename()))
            return false;
        bind("btn_back", &Screen::close, kTouchUp);
        return true;
    }
};

}

// Has to run before the tree's views are opened by their IDs and before the tree's replies arrive,
// as it registers the views and the parsers.
void addLeagueTree()
{
    ViewRegistry::add<XMTreeView>(kLeagueTreeView);
    ViewRegistry::add<XMTreePopupView>(kLeagueTreePopupView);
    onReply(&XMTreeManager::parseTreeInfo);
    onReply(&XMTreeManager::parseWatering);
    onReply(&XMTreeManager::parsePicking);
}

// The panel of the divine generals, who can be drawn for a few days. Draws earn points, and the players are ranked by
// points.

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/base/clock.h"
#include "engine/base/format.h"
#include "Extensions/UntrustedText.h"
#include "Extensions/ZQLabelTimer.h"
#include "Extensions/ZQPageView.h"
#include "Extensions/ZQText.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/GeneralCard.h"
#include "GameUI/common/Hub.h"
#include "GameUI/common/Marks.h"
#include "Model/general.pb.h"
#include "Model/global.pb.h"
#include "ModelManager/activities/ActivityManager.h"
#include "ModelManager/activities/ActivityRequests.h"
#include "ModelManager/campaign/CampaignRequests.h"
#include "ModelManager/campaign/RankManager.h"
#include "ModelManager/cards/DrawCardManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

// Indexes of the texts in the event's row of the global table.
enum DivineText { kDivineFrom, kDivineTo, kDivineGenerals, kDivineRewards, kDivineRules };

// Returns nothing if the event's row is missing or has too few texts, so each caller chooses what
// to do without the text.
std::optional<std::string> divineText(DivineText which)
{
    auto* config = GlobalManager::Instance()->getGodGenConfig();
    auto* text = config ? atIndex(config->strvalue(), which) : nullptr;
    return text ? std::optional(*text) : std::nullopt;
}

void fillDivineCard(SceneCell& page, int id)
{
    auto& file = *page.scene();
    auto* info = GeneralManager::Instance()->getGeneralInfoByID(id);
    // An id without data still gives a complete page: no general, empty texts and a disabled
    // button. This also clears what a reused page showed before.
    GeneralCard::show(file, "general_model", info ? id : GeneralCard::kNobody);
    showVerticalText(file, "general_name", info ? info->name() : "");
    file.setLableBMFont("pingjiLv", info ? std::to_string(info->classlevel()) : "");
    file.setBtnEnable("btn_detail", info);
    page.bind("btn_detail", [id] {
        GeneralManager::Instance()->setGeneralDetailData(id, kDetailOfGeneral, kDetailFromElsewhere);
        GeneralManager::Instance()->showGeneralOriginDetailView();
    });
}

void fillDivineRank(SceneCell& row, int index)
{
    // Kept in a local variable, because `entry` points into it until the end of the function.
    const auto ranking = RankManager::Instance()->ranklist_god_all();
    auto* entry = atIndex(ranking, index);
    row.scene()->setVisible(entry);
    if (!entry)
        return;
    // The index starts at 0 and the places at 1, so the first row shows place 1.
    showMedal(*row.scene(), index + 1);
    const std::string name(entry->name.begin(), entry->name.end());
    showUntrustedLine(*row.scene(), "name", format("%d.%s", index + 1, name), 126);
    // The points are the first of the entry's values; an entry without values shows 0.
    row.scene()->setLableTTF("score", entry->values.empty() ? 0 : entry->values[0]);
    row.scene()->fitChildWidth("score", 62);
}

// The event's state is in DrawCardManager and the ranking in RankManager, so the panel can draw
// the last known data before a reply arrives. Replies run updateInfo or reloadRankTable. Both
// countdowns end in onTimeOver, which tells them apart by their tags.
class ShenJiangScene : public HubPanel, public ILabelTimerListener {
public:
    bool init() override;
    void onEnter() override;
    void onTimeOver(int tag) override;

private:
    enum Timer { kFreeDrawTimer = 1124, kEventTimer = 1125 };
    static constexpr int kRankingLasts = 120; // seconds until the ranking is requested again

    static const GodGeneralInfo& event() { return DrawCardManager::Instance()->getGodGenInfo(); }
    static void requestActivityInfo() { DataPacketFactory::Send_ZQCMD_CSC_GOD_GENERAL_INFO(); }
    void requestShenJiangRank(float);

    void showTerms();
    void showCards();
    void turnPage(int by);
    void checkHideScrollBtn();
    void updateInfo();
    void showFreeDraw();
    void updateMoney() { scene()->setLableTTF("money", Character::Instance()->getGoldString()); }
    void startTimer(const char* name, Timer tag, int seconds);
    void reloadRankTable();
    void drawForFree();
    void drawForGold();
    void onGiftButton();
    void showRules();

    std::vector<int> m_cardGeneralIds;
    // Index of the page in view, counted from 0. Both the arrows and the player's own swipes
    // change it.
    int m_pageIndex = 0;
};

bool ShenJiangScene::init()
{
    if (!loadScene("publish/ui/youli/xianshi_sj_bg.ccbi"))
        return false;
    showTerms();
    // Adds the ids to m_cardGeneralIds without clearing it, so it must run only once for each
    // panel.
    showCards();
    showList<SceneCell>("rank_table",
        { .file = "publish/ui/youli/xianshi_sj_rank_list.ccbi",
            .cellSize = { 210, 22 },
            .count = [] { return RankManager::Instance()->getRankCnt(kGodRank); },
            .fill = fillDivineRank });
    node<ZQLabelTimer>("str_time").setType(kTimerWords);
    bind({ { "btn_free", &ShenJiangScene::drawForFree }, { "btn_gold", &ShenJiangScene::drawForGold },
        { "giftbtn", &ShenJiangScene::onGiftButton }, { "leftbtn", [this] { turnPage(-1); } },
        { "rightbtn", [this] { turnPage(1); } } });
    listen({ ZQCMD_CSC_RANKLIST }, &ShenJiangScene::reloadRankTable);
    listen({ ZQCMD_CSC_USERINFO_SYN }, &ShenJiangScene::updateMoney);
    listen({ ZQCMD_CSC_GOD_GENERAL_INFO, ZQCMD_CSC_GOD_GENERAL_REWARD }, &ShenJiangScene::updateInfo);
    // A draw changes the points and the free draw, but its reply isn't used for them here. The
    // panel asks for the event's state again, and that reply runs updateInfo.
    listen({ ZQCMD_CSC_CARDLOTTERY_DRAW, ZQCMD_CSC_CARDLOTTERY_10_DRAW }, &ShenJiangScene::requestActivityInfo);
    return true;
}

void ShenJiangScene::onEnter()
{
    HubPanel::onEnter();
    reloadRankTable();
    updateInfo();
    checkHideScrollBtn();
    // Must come after updateInfo, which may have enabled the button from older data.
    scene()->setBtnEnable("btn_free", false); // disabled until the server says that there's a free draw
    requestShenJiangRank(0);
    requestActivityInfo();
    // Keeps the ranking current while the panel is open. The call above covers the time until the
    // first repetition.
    schedule(&ShenJiangScene::requestShenJiangRank, kRankingLasts);
}

void ShenJiangScene::requestShenJiangRank(float)
{
    auto* draws = DrawCardManager::Instance();
    const auto now = int64_t(Clock::steady());
    // The time of the last request is in the manager and outlasts the panel, so opening the panel
    // repeatedly doesn't send a request each time. If the last one was at 1000, nothing is sent at
    // 1100, but at 1121 it is.
    if (now - draws->getGodRankTime() <= kRankingLasts)
        return;
    // Set when the request is sent, not when the reply comes, so a slow reply doesn't lead to a
    // second request.
    draws->setGodRankTime(now);
    DataPacketFactory::SendRank(CProto::RankScope::server, CProto::RankKind::god);
}

void ShenJiangScene::showTerms()
{
    // The start comes before the end in the row, so if the end exists, the start does too, and
    // both can be read without another check.
    const bool hasDates = divineText(kDivineTo).has_value();
    const auto from = ZQStringTool::svrDateToShort(hasDates ? *divineText(kDivineFrom) : "20141122235959");
    const auto to = ZQStringTool::svrDateToShort(hasDates ? *divineText(kDivineTo) : "20141119000000");
    // The period is shown only if both dates could be converted; half a period would be of no use.
    if (!from.empty() && !to.empty())
        scene()->setLableTTF("xffl_time", format("%s-%s", from, to));
    Cost::showPrice(*scene(), "cost02", GlobalManager::Instance()->getGodCardCostTian());
    if (auto rewards = divineText(kDivineRewards))
        scene()->setLableTalkCheck("reward_table", *rewards, -1);
}

void ShenJiangScene::showCards()
{
    if (auto ids = divineText(kDivineGenerals)) {
        // The ids are separated by "|": "12|34" gives the pages 12 and 34, in this order.
        for (auto& id : ZQStringTool::Split(*ids, "|"))
            m_cardGeneralIds.push_back(atoi(id.c_str()));
        if (m_cardGeneralIds.empty())
            flaw("global config error.");
    }
    showList<SceneCell>("table",
        { .file = "publish/ui/youli/xianshi_sj_card.ccbi",
            .count = [this] { return int(m_cardGeneralIds.size()); },
            .fill = [this](SceneCell& page, int index) { fillDivineCard(page, m_cardGeneralIds[size_t(index)]); },
            .selected =
                [this](SceneCell&, int index) {
                    // Keeps the index right when the player swipes, so the arrows go on from the
                    // page in view.
                    m_pageIndex = index;
                    checkHideScrollBtn();
                    scene()->setChildVisible("grp_particle", true);
                },
            // When the player only taps a card, `selected` isn't called. So the particles must become visible again
            // here.
            .unhighlighted =
                [this](SceneCell&) {
                    scene()->setChildVisible("grp_particle", !node<ZQPageView>("table").isDragging());
                } });
}

void ShenJiangScene::turnPage(int by)
{
    // Without cards, the upper limit below would be -1, and std::clamp requires that it isn't less
    // than the lower one.
    if (m_cardGeneralIds.empty())
        return;
    // Stops at both ends: with 4 cards, a step forward from page 3 stays on page 3.
    m_pageIndex = std::clamp(m_pageIndex + by, 0, int(m_cardGeneralIds.size()) - 1);
    node<ZQPageView>("table").selectPageByIndex(m_pageIndex, true, 0.2f);
}

void ShenJiangScene::checkHideScrollBtn()
{
    scene()->setChildVisible("leftbtn", m_pageIndex > 0);
    // The size is cast before 1 is subtracted. For an empty list this gives -1 and hides the
    // arrow, whereas the unsigned size would wrap to a huge number.
    scene()->setChildVisible("rightbtn", m_pageIndex < int(m_cardGeneralIds.size()) - 1);
}

void ShenJiangScene::updateInfo()
{
    auto& file = *scene();
    // The event is in one of three states: running, over with a reward to collect, or over with
    // nothing to collect. Exactly one of "g_last", "g_get" and "g_over" is visible at the end.
    const bool isRunning = event().eventTime > 0;
    const bool rewardWaits = !isRunning && DrawCardManager::Instance()->canGetGodGenReward();
    updateMoney();
    file.setLableTTF("score", event().score);
    // Either the group with the number or "node_one" is visible, never both; a number of 0 selects
    // "node_one".
    file.setChildVisible("grp_more", event().times != 0);
    file.setChildVisible("node_one", event().times == 0);
    file.setLableBMFont("label_times", event().times);

    showFreeDraw();
    file.setBtnEnable("btn_gold", isRunning);
    startTimer("str_time", kEventTimer, std::max(event().eventTime, 0));

    file.setChildVisible("getreward", rewardWaits);
    file.setChildVisible("activityinfo", !rewardWaits);
    file.setChildVisible("g_last", isRunning);
    file.setChildVisible("g_get", rewardWaits);
    file.setChildVisible("g_over", !isRunning && !rewardWaits);
}

void ShenJiangScene::showFreeDraw()
{
    // 0 means that a draw is free now, and a positive number is the seconds until then. The -1
    // stands for an event that isn't running: the button is disabled and no countdown is shown.
    const int left = event().eventTime > 0 ? DrawCardManager::Instance()->untilFree(kDrawGodFree) : -1;
    scene()->setBtnEnable("btn_free", left == 0);
    scene()->setChildVisible("freetime", left > 0);
    if (left > 0)
        startTimer("freetime", kFreeDrawTimer, left);
}

void ShenJiangScene::startTimer(const char* name, Timer tag, int seconds)
{
    auto& timer = node<ZQLabelTimer>(name);
    // The tag and the listener are set before the countdown starts, so that its end reaches
    // onTimeOver with the right tag.
    timer.setTag(tag);
    timer.setListener(this);
    timer.setCountDown(seconds);
}

void ShenJiangScene::onTimeOver(int tag)
{
    // Sends no request once the event is over. The reply would start a countdown of 0 seconds, which would send the
    // next request at once.
    if (event().eventTime <= 0)
        return;
    if (tag == kFreeDrawTimer) {
        // Asks the manager again how long is left, then enables the button or starts another
        // countdown.
        showFreeDraw();
    } else {
        // The gold draw is closed at once, without waiting for the server. The reply to the
        // request then runs updateInfo, which shows whether there's a reward.
        scene()->setBtnEnable("btn_gold", false);
        requestActivityInfo();
    }
}

void ShenJiangScene::reloadRankTable()
{
    // A negative place means that the player isn't ranked. The size is set in both cases, because
    // the place may change while the panel is open.
    const int place = RankManager::Instance()->getServerRankbyType(kGodRank);
    node<Label>("rank").setFontSize(place < 0 ? 20 : 24);
    scene()->setLableTTF("rank", place < 0 ? StringManager::GetString(kTextUnranked) : std::to_string(place));
    reloadList("rank_table");
}

void ShenJiangScene::drawForFree()
{
    // drawOnce gets no argument, so the type must be set before it's called.
    DrawCardManager::Instance()->setType(kDrawGodFree);
    DrawCardManager::Instance()->drawOnce();
}

void ShenJiangScene::drawForGold()
{
    // Doesn't draw yet. The popup isn't told the kind of draw when it opens, so the type has to be
    // set first.
    DrawCardManager::Instance()->setType(kDrawGodGold);
    CGame::Instance()->ShowPopup(kCardDrawPopupView);
}

void ShenJiangScene::onGiftButton()
{
    // The same button has two uses: it collects the reward once the countdown has ended and a
    // reward waits, and otherwise it shows the rules.
    if (node<ZQLabelTimer>("str_time").getCountDown() < 1 && DrawCardManager::Instance()->canGetGodGenReward())
        DataPacketFactory::Send_ZQCMD_CSC_GOD_GENERAL_REWARD();
    else
        showRules();
}

void ShenJiangScene::showRules()
{
    // Closing only hides the node, so the rules can be opened again later.
    auto hide = [this] { scene()->setChildVisible("tip_node", false); };
    auto& rules =
        place("tip_node", "publish/ui/youli/xianshi_sj_tip.ccbi", { { "button", hide }, { "btn_close", hide } });
    // The two texts are separated by "|" and set only together. With fewer than two, the layout's
    // own texts stay.
    if (auto texts = ZQStringTool::Split(divineText(kDivineRules).value_or(""), "|"); texts.size() >= 2) {
        rules.setLableTalkCheck("tips0", texts[0], kInk);
        rules.setLableTalkCheck("tips1", texts[1], kInk);
    }
    // Needed each time, because closing the rules before has left the node hidden.
    scene()->setChildVisible("tip_node", true);
}

}

void addDivineGenerals()
{
    activityPanel(kDivineGeneralPanel) = { .create = [](int) { return make<ShenJiangScene>(); } };
    // The ranking may be among the lost replies. Resetting the time of the last request makes the panel request the
    // ranking again.
    onAnswersLost([] { DrawCardManager::Instance()->setGodRankTime(0); });
}

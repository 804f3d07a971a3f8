// The panel of the appraisals, the dialog that asks before gold is spent, and the popup that exchanges the score.

#include "Base/GameSize.h"
#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/base/format.h"
#include "Extensions/UntrustedText.h"
#include "Extensions/ZQText.h"
#include "Framework/CGame.h"
#include "Framework/PendingPushes.h"
#include "Framework/Reconnect.h"
#include "Framework/UnlessChanged.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Hub.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ScoreExchangeView.h"
#include "GameUI/common/ScrollColumn.h"
#include "GameUI/common/ThingIcon.h"
#include "Model/jtjb.pb.h"
#include "ModelManager/activities/ActivityManager.h"
#include "ModelManager/activities/ActivityRequests.h"
#include "ModelManager/activities/JianbaoManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/EventIds.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/ThingLookup.h"
#include "network/commands/Replies.h"

using namespace CProto;
using namespace engine;

namespace {

JianbaoManager* appraisal()
{
    return JianbaoManager::Instance();
}

// Asks whether to pay with gold, because the player has too few tokens. "Don't ask again" only counts if they agree.
class Jianbao_Yuanbao_TipBox : public Screen {
public:
    bool init() override
    {
        if (!loadScene("publish/Common/UI/tip_no_again.ccbi"))
            return false;
        bind({ { "btn_ok", &Jianbao_Yuanbao_TipBox::onDoYes }, { "btn_cancle", &Screen::close },
            { "btn_close", &Screen::close }, { "selectedbtn2", &Jianbao_Yuanbao_TipBox::onDoCheckBox } });
        return true;
    }
    // Call this after init(), because it reads the size of "tipContent" from the loaded scene. The
    // text is wrapped at that width, and its height is only known afterwards.
    void initContent(const std::string& question, const Callback<void()>& yes)
    {
        m_yes = yes;
        const auto room = scene()->getChildContentSize("tipContent");
        auto* text =
            fillPlaceholder(*scene(), "tipContent", ZQText::Create(asMarkup(question, kInk), int(room.width), 24, -1));
        // A quarter of the spare height stays above this position. In a box 100 high, a text 60
        // high gets y = 100 - 40 / 4 = 90.
        text->setPosition(0, room.height - (room.height - text->getContentSize().height) / 4);
    }
    void refresh() override
    {
        scene()->setChildVisible("check_yes", m_noAgain);
        scene()->setChildVisible("check_no", !m_noAgain);
    }

private:
    void onDoCheckBox()
    {
        m_noAgain = !m_noAgain;
        refresh();
    }
    // This is the only place where the checkbox reaches JianbaoManager. Cancelling or closing
    // drops the choice together with the box.
    void onDoYes()
    {
        appraisal()->setSpendsGoldUnasked(m_noAgain);
        if (m_yes)
            m_yes();
        close();
    }

    Callback<void()> m_yes;
    // Starts unticked in each new box. refresh() shows one of two pictures for it, so a change has
    // to be followed by refresh().
    bool m_noAgain = false;
};

// Supplies ScoreExchangeView with the score, the offers and the exchange request through the
// overrides below. All of them read JianbaoManager at the time of the call, so the popup has no
// copy of the data that could become stale.
class JianbaoRewardView : public ScoreExchangeView {
public:
    bool init() override
    {
        if (!ScoreExchangeView::init())
            return false;
        scene()->setLableTTF("dj_mytitle", kTextYourScore);
        scene()->setLableTTF("yl_pj_dj_centertip", GlobalManager::Instance()->getJianbaoExchangeDes());
        scene()->setChildVisible("yl_pj_dj_button", false);
        scene()->setChildVisible("barnode", false);
        listen({ ZQCMD_JTJB_EXCHANGE, ZQCMD_JTJB_EXCHANGE_LIST }, [this] { showExchanged(); });
        listen({ ZQCMD_JTJB_NEW_INFO_QUERY }, &Screen::refresh);
        listen({ kBackInGame }, [] { appraisal()->getAward(); }); // requests the list of offers again
        return true;
    }

private:
    int score() const override { return appraisal()->getJianbaoLeftScore(); }
    int offerCount() const override { return appraisal()->getExchangeListCount(); }
    // A row without an offer gives an empty Offer instead of failing, because the manager may
    // return null for an index.
    Offer offerAt(int row) const override
    {
        auto* offer = appraisal()->getExchangeItemByIndex(row);
        if (!offer)
            return {};
        return { offer->exchangeId, ThingLookup::scoreOffer(int(offer->rewardKind), offer->rewardId),
            int(offer->rewardCount), int(offer->prestigeCost), timesLeft(*offer) };
    }
    void exchange(int id) override { appraisal()->exchangeItem(id); }
    void onRowFilled(ZQCCBNode& row) const override { row.setLableTTF("cell_dj_label", kTextScore); }

    // A limit per day takes precedence over a limit in total. With limitTimes2 = 5 and usedTimes2
    // = 2, the text says 3 for today, whatever limitTimes is. Without a daily limit, limitTimes =
    // 10 and usedTimes = 4 give 6. An offer with neither gets the text for no limit.
    static std::string timesLeft(const stExchangeInfo& offer)
    {
        if (offer.limitTimes2 > 0)
            return StringManager::Format(kTextTradesLeftToday, offer.limitTimes2 - offer.usedTimes2);
        return StringManager::Format(
            offer.limitTimes > 0 ? kTextTradesLeft : kTextNoLimit, offer.limitTimes - offer.usedTimes);
    }
};

// The showcases and the terms are filled once in init(), while refresh() redraws the numbers that
// change with the player's gold, bag and score. Selecting the panel requests the state of the
// appraisals, and its arrival leads to showState(), which also rebuilds the log.
class JianbaoNewView : public HubPanel {
public:
    bool init() override;
    void SelectCallBackFunc() override;
    void refresh() override;

private:
    // Returns nothing if the item that pays for appraisals can't be found. Callers must check this
    // before they use its name.
    static std::optional<Content> token();
    void initZhibaoShow();
    void initTerms();
    void showState();
    void refreshZhibaoLog();
    void onJianbaoClicked(JtjbTurnOverTypeConst type);

    // False until the first state message. showState() uses it to tell the opening of the panel
    // from later messages.
    bool m_hasState = false;
};

bool JianbaoNewView::init()
{
    if (!loadScene("publish/ui/youli/jtjb_duihuan.ccbi"))
        return false;
    initZhibaoShow();
    initTerms();
    bind({ { "singleJianbaoBtn", [this] { onJianbaoClicked(JtjbTurnOverTypeConst::one); } },
        { "tenJianbaoBtn", [this] { onJianbaoClicked(JtjbTurnOverTypeConst::ten); } },
        { "jifen_btn", [] { appraisal()->getAward(); } },
        { "helpTipBtn", [] { ZQTipManager::Instance()->ShowJianbaoTip(); } } });
    listen({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_SC_USERBAG_SYN, ZQCMD_JTJB_EXCHANGE }, &Screen::refresh);
    listen({ ZQCMD_JTJB_NEW_INFO_QUERY }, &JianbaoNewView::showState);
    // The score button only requests the list, and the popup opens when the list arrives. The
    // popup requests the same list after a reconnect, so without this check a second one would
    // open on top of it.
    listen({ ZQCMD_JTJB_EXCHANGE_LIST }, [] {
        if (!openView(kAppraisalRewardView))
            CGame::Instance()->ShowPopup(kAppraisalRewardView);
    });
    return true;
}

void JianbaoNewView::SelectCallBackFunc()
{
    // Looking at the panel clears the red dot. The hook in addAppraisal() sets it again when an
    // update for this activity arrives.
    appraisal()->setRedHintStatus(false);
    DataPacketFactory::SendJianbaoInfoQuery();
}

std::optional<Content> JianbaoNewView::token()
{
    return findContent(kIconItem, GlobalManager::Instance()->getJianbaoSpendData().item);
}

void JianbaoNewView::initZhibaoShow()
{
    constexpr int kShowcases = 5, kWithoutDetail = 12;
    for (int i = 0; i < kShowcases; ++i) {
        // Stops at the first missing treasure. With three treasures, "zhibao1" to "zhibao3" are
        // filled, and the other two places stay as they are in the scene file.
        auto* treasure = appraisal()->getZhibaoByIndex(i);
        if (!treasure)
            return;
        // This is a copy, so leaving out the name or the button affects only this icon and not the
        // other users of kGiftIcon.
        auto layout = kGiftIcon;
        layout.name = nullptr;
        if (treasure->item_type() == kWithoutDetail)
            layout.button = nullptr;
        fillPlaceholder(*scene(), format("zhibao%d", i + 1),
            ThingIcon::create(layout, ThingLookup::exchange(treasure->item_type(), treasure->item_id())));
    }
}

void JianbaoNewView::initTerms()
{
    auto dates = GlobalManager::Instance()->getJianbaoValidDate();
    // The built-in dates are used only if both dates are missing. A single missing date doesn't
    // replace the one that is there.
    if (dates.from.empty() && dates.to.empty())
        dates = { "20141012150000", "20141112110000" };
    const auto from = ZQStringTool::svrDateToShort(dates.from), to = ZQStringTool::svrDateToShort(dates.to);
    if (!from.empty() || !to.empty())
        scene()->setLableTTF("jb_timestr", StringManager::Format(kTextFromTo, from, to));
    const auto cost = GlobalManager::Instance()->getJianbaoSpendData();
    // The name is passed twice because the text mentions the token both in the price and in the
    // alternative in gold.
    if (auto item = token())
        scene()->setLableTTF("xiaohaostr",
            Cost::textWith(kTextAppraisalPrice, { item->name, cost.count, item->name, Cost::priceText(cost.gold) }));
}

void JianbaoNewView::refresh()
{
    constexpr int kWorthALook = 10; // from this score on, the exchange has a red dot
    const auto gold = Character::Instance()->getGoldString();
    // Without a known token only this line is skipped. The gold is also shown in a label of its
    // own below, which doesn't depend on the token.
    if (auto item = token()) {
        const int id = GlobalManager::Instance()->getJianbaoSpendData().item;
        scene()->setLableTTF("jianbaoItemNum",
            StringManager::Format(
                kTextTokensOwned, item->name, InventoryManager::Instance()->getItemTotalOverlap(id), gold));
    }
    scene()->setLableTTF("yuanbao", gold);
    // Both buttons stay disabled while a change of the bag is expected from an earlier appraisal.
    // init() also calls refresh() on that very message, which gives the buttons the chance to
    // become enabled again.
    for (auto* button : { "singleJianbaoBtn", "tenJianbaoBtn" })
        scene()->setBtnEnable(button, !isPushPending(ZQCMD_SC_USERBAG_SYN));
    scene()->setLableTTF("score", appraisal()->getJianbaoScore());
    scene()->setLableTTF("rankrateStr", appraisal()->getJianbaoRankRateStr());
    scene()->setChildVisible("duihuanRedTip", appraisal()->getJianbaoLeftScore() >= kWorthALook);
}

// Called when the server has sent the state of the appraisals, which it does when the panel opens and after each
// appraisal. A light flashes up, but only after an appraisal.
void JianbaoNewView::showState()
{
    refreshZhibaoLog();
    refresh();
    // std::exchange returns the old value, so the first message reads false and sets the flag, and
    // later ones read true.
    if (std::exchange(m_hasState, true))
        fillPlaceholder(*scene(), "lightNode", ZQCCBNode::create("publish/ui/youli/jtjb_duihuan_light.ccbi"));
}

void JianbaoNewView::refreshZhibaoLog()
{
    auto& view = node<ScrollView>("logPanel");
    ScrollColumn column(view);
    const auto log = appraisal()->getJianbaoLogRichDescStr();
    scene()->setChildVisible("no_finds", log.empty());
    if (log.empty())
        return;
    // The text is created with the width of the view, because the line breaks decide the height
    // that the scroll column needs.
    auto* text = ZQText::Create(log, int(view.getViewSize().width), 20, -1);
    column.add(text, text->getContentSize().height);
}

// Decides between tokens and gold for the whole order and never mixes them. If one appraisal costs
// 2 tokens, ten need 20. A player with 19 is asked to pay the gold price of all ten, unless they
// have agreed to spend gold unasked.
void JianbaoNewView::onJianbaoClicked(JtjbTurnOverTypeConst type)
{
    const int times = type == JtjbTurnOverTypeConst::ten ? 10 : 1;
    const auto cost = GlobalManager::Instance()->getJianbaoSpendData();
    const auto item = token();
    // Reads the number of tokens anew at each call, so it can be used both now and after the
    // player has answered the question.
    const auto tokens = [id = cost.item] { return InventoryManager::Instance()->getItemTotalOverlap(id); };
    // An unknown token counts as having enough. The question below uses item->name, and this keeps
    // that code from running without an item.
    const bool hasTokens = !item || tokens() >= times * cost.count;
    // Copies what it needs, because the dialog may call it long after this method has returned.
    // For a payment in gold it expects no bag message, since the buttons would stay disabled until
    // one came.
    const auto appraise = [=] {
        DataPacketFactory::SendJianbaoNewTurnOver(type);
        // The next tap has to wait until the new number of tokens arrives, because this appraisal may use up the last
        // ones.
        if (hasTokens)
            expectPush(ZQCMD_SC_USERBAG_SYN);
    };
    if (hasTokens || appraisal()->spendsGoldUnasked())
        return appraise();
    // If the dialog can't be shown, nothing is sent and no gold is spent.
    if (auto* box = as<Jianbao_Yuanbao_TipBox>(CGame::Instance()->ShowPopup(kAppraisalGoldView)))
        box->initContent(
            Cost::textWith(kTextAppraiseForGold, { item->name, Cost::priceText(times * cost.gold), times }),
            unlessChanged(tokens, appraise));
}

// Creates the appraisal panel as a separate screen. Usually it's a part of the screen that lists all events.
ZQView* createAppraisalScreen()
{
    // make() can return null if the scene doesn't load, and this null is passed on to the caller.
    // As a separate screen, the panel has no surrounding screen to place it, so it's centred here.
    auto* view = make<JianbaoNewView>();
    if (view) {
        view->scene()->setPosition(kGameMiddle);
        view->setKeysEnabled(true);
    }
    return view;
}

}

// Connects the panel, its two popups, the red dot and the replies with the rest of the game. The
// parsers are registered here and not by the panel, so they don't depend on a panel being open.
void addAppraisal()
{
    // The appraisal has two ids: this one in the server's updates and for the home screen's badge, and kAppraisalEvent
    // in the list of activities.
    constexpr int kInTheSync = 8;
    activityPanel(kAppraisalPanel) = { .create = [](int) { return make<JianbaoNewView>(); } };
    activityMarks(kAppraisalEvent).badge = [] { return HubBadge { .plain = appraisal()->hasRedHint() }; };
    activityMarks(kInTheSync).news = [] { return appraisal()->hasRedHint(); };
    // The number in the update is ignored: a message for this id sets the red dot, whatever count
    // it carries. The dot goes out when the panel is selected.
    featureHooks().activityCounts[kInTheSync] = [](auto&, int) { appraisal()->setRedHintStatus(true); };
    ViewRegistry::add(kAppraisalView, createAppraisalScreen);
    ViewRegistry::add<Jianbao_Yuanbao_TipBox>(kAppraisalGoldView);
    ViewRegistry::add<JianbaoRewardView>(kAppraisalRewardView);
    onReply(&JianbaoManager::parseJianbaoQueryinfo);
    onReply(&JianbaoManager::parseJianbaoExchangeList);
    onReply(&JianbaoManager::parseJianbaoExchangeResult);
}

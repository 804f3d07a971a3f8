// The panel for all activities that are a list of tasks with rewards. Each activity has its own layout; the server
// sends the layout's file name.

#include "Base/SafeFileName.h"
#include "Base/TextIds.h"
#include "engine/base/format.h"
#include "Extensions/ZQText.h"
#include "GameUI/common/Hub.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/PrizeIcon.h"
#include "ModelManager/activities/ActivityManager.h"
#include "ModelManager/activities/JiangLiManager.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/generals/YuanManager.h"
#include "ModelManager/Lookup.h"
#include "network/commands/Replies.h"

using namespace CProto;
using namespace engine;

namespace {

JiangLiManager* tasks()
{
    return JiangLiManager::Instance();
}

// Puts the text's lower edge on the holder's lower edge.
void showTaskText(ZQCCBNode& file, const char* holder, const std::string& markup, int fontSize)
{
    // The text is laid out to the holder's width, so the layout decides where lines break.
    auto* text = ZQText::Create(markup, int(file.getChildContentSize(holder).width), fontSize, kInk);
    text->setSystemText(true);
    fillPlaceholder(file, holder, text)->setPosition(0, text->getContentSize().height);
}

// Asks for the activity's details whenever it's entered and builds its whole content from the
// reply, because the layout isn't known before. Joining the growing plan asks for them again,
// while a claimed reward only redraws the rows.
class JiangLiView : public HubPanel {
public:
    bool init(int activityId);
    void onEnter() override;

private:
    static constexpr int kGrowingPlan = 21; // id of the activity in which the player can join the growing plan

    static void fillTask(SceneCell& row, int task);
    bool hasNews() const { return ActivityManager::Instance()->hasActivityRedHintById(m_activity); }
    void askForDetail() { tasks()->requestZQCMD_CSC_ACTIVITY_TASK_DETAIL(m_activity); }
    void showDetail();
    void showButton(ZQCCBNode& file);
    void showClaimed();

    int m_activity = 0;
    bool m_hasNews = false; // whether the activity's icon has a badge
    // Weak, because the list belongs to the layout, which is removed whenever new details arrive.
    // It's also empty for a layout without a list.
    WeakRef<TableView> m_list;
};

bool JiangLiView::init(int activityId)
{
    if (!HubPanel::init())
        return false;
    setKeysEnabled(false);
    // Must be set before hasNews below, which looks the badge up by this id.
    m_activity = activityId;
    listen({ ZQCMD_CSC_ACTIVITY_TASK_DETAIL }, &JiangLiView::showDetail);
    listen({ ZQCMD_CSC_ACTIVITY_TASK_REWARD }, &JiangLiView::showClaimed);
    listen({ ZQCMD_DLGRW_JOIN }, &JiangLiView::askForDetail);
    // Records the badge as it is now, so that one that was already there doesn't count as new at
    // the next sync.
    m_hasNews = hasNews();
    listen({ ZQCMD_SC_ACTIVITYS_SYN }, [this] { // the next day may have brought a reward
        // Stores the new value and returns the old one. Only a change from no badge to a badge
        // asks for the details; a badge that stays or goes away doesn't.
        const bool hadNews = std::exchange(m_hasNews, hasNews());
        if (m_hasNews && !hadNews)
            askForDetail();
    });
    return true;
}

void JiangLiView::onEnter()
{
    HubPanel::onEnter();
    askForDetail();
}

void JiangLiView::showDetail()
{
    constexpr int kLayoutTag = 1217;
    auto* detail = tasks()->detail();
    if (!detail)
        return;
    // The tag finds the layout of the previous reply. Without this step, each reply would put
    // another layout on top of the last one.
    if (auto* last = getChildByTag(kLayoutTag))
        last->removeFromParent();
    // The server's text becomes part of a path, so it's checked before use. A name that fails the
    // check is treated like a file that can't be loaded: the panel stays without a layout.
    auto* file = isSafeFileName(std::string(detail->layoutName))
        ? ZQCCBNode::create(format("publish/ui/youli/%s.ccbi", std::string(detail->layoutName)))
        : nullptr;
    if (!file)
        return;
    addChild(file, 0, kLayoutTag);

    m_list = file->optionalMember<TableView>("xffl_list");
    ::showList<SceneCell>(m_list.get(),
        { .file = "publish/ui/youli/xffl_list.ccbi",
            .cellSize = { 460, 176 },
            .count = [] { return tasks()->getRewardRowCount(); },
            .fill = fillTask });
    // The layouts differ in what they contain, so each member is looked for before it's filled.
    if (file->hasMember("xffl_qxml"))
        showTaskText(*file, "xffl_qxml", detail->content, 22);
    if (file->hasMember("xffl_time"))
        file->setLableTTF("xffl_time", std::string(detail->timeText));
    showButton(*file);
}

// Needs the details to be present, since it doesn't check for null. showDetail calls it only after
// its own check.
void JiangLiView::showButton(ZQCCBNode& file)
{
    auto& detail = *tasks()->detail();
    const bool isPlan = m_activity == kGrowingPlan;
    if (file.hasMember("fcntext"))
        file.setLableTTF("fcntext", std::string(detail.funcButtonText));
    if (!file.hasMember("fcnbutton"))
        return;
    // The handler gets copies of the two values it needs, so it doesn't refer to details that a
    // later reply may replace.
    file.bind(this, { { "fcnbutton", [isPlan, feature = int16_t(detail.funcButtonId)] {
                           isPlan ? YuanManager::Instance()->sendGrowingPlan()
                                  : ButtonManager::Instance()->openOrTellWhyNot(feature);
                       } } });
    // The server's flag counts only for the growing plan. In other activities the button stays
    // enabled, because pressing it either opens the feature or tells the player why it can't.
    file.setBtnEnable("fcnbutton", !isPlan || detail.funcButtonEnabled);
}

void JiangLiView::showClaimed()
{
    if (m_list)
        m_list->reloadInPlace();
}

void JiangLiView::fillTask(SceneCell& row, int task)
{
    constexpr int kShownRewards = 3;
    auto* detail = tasks()->getRewardDetailByIndex(task);
    auto& file = *row.scene();
    file.setVisible(detail);
    if (!detail)
        return;
    // Goes through all three holders even if there are fewer items, so that a reused row doesn't
    // keep old icons. With 2 items, "itemnode3" gets null. An item whose kind or id is 0 also
    // counts as empty.
    for (int i = 0; i < kShownRewards; ++i) {
        auto* item = atIndex(detail->items, i);
        fillPlaceholder(file, format("itemnode%d", i + 1),
            item && item->kind && item->id
                ? makePrizeIcon({ _eIconTypeIndex(item->kind), int(item->id) }, int(item->count), 98)
                : nullptr);
    }
    showTaskText(file, "xffl_text", detail->text, 20);

    // There are three cases: `none` hides the button, `disabled` shows it greyed out with the word
    // for claimed, and any other state lets the player claim.
    const bool hasButton = detail->state != ButtonStatus::none, isClaimed = detail->state == ButtonStatus::disabled;
    file.setChildVisible("giftbtn", hasButton);
    file.setChildVisible("giftbtnword", hasButton);
    file.setBtnEnable("giftbtn", hasButton && !isClaimed);
    file.setBtnSwallEvent("giftbtn", false);
    file.setLableBMFont("giftbtnword", isClaimed ? kTextTaskClaimed : kTextClaim);
    row.bind("giftbtn", [task] { tasks()->requestZQCMD_CSC_ACTIVITY_TASK_REWARD(task); });
}

}

void addActivityTasks()
{
    activityPanel(kTaskRewardsPanel) = { .create = [](int id) { return make<JiangLiView>(id); } };
    onReply(&JiangLiManager::parseZQCMD_CSC_ACTIVITY_TASK_DETAIL);
    onReply(&JiangLiManager::parseZQCMD_CSC_ACTIVITY_TASK_REWARD);
}

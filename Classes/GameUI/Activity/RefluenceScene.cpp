// The panel for inviting friends who have stopped playing. The player also chooses the bonuses for these invitations.

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/base/format.h"
#include "engine/text/bitmap_label.h"
#include "engine/ui/button.h"
#include "Extensions/ZQText.h"
#include "Framework/Reconnect.h"
#include "Framework/Screen.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Placeholders.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/people/SocialRequests.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/things/ThingLookup.h"
#include "network/DataPacketCache.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

FriendRecall* recall()
{
    return FriendManager::Instance();
}

// The friends and bonuses live in FriendManager, including the `chosen` flag of each bonus. The
// panel itself remembers only which bonus was chosen last. Choosing changes nothing on the server
// until getReward sends the keys.
class RefluenceScene : public Screen {
public:
    bool init() override;
    void onEnter() override;
    void refresh() override;

private:
    // The position in this array is the bonus's index, whatever the number in the holder's name.
    // Bonus 0 goes into "XMBuildNode_2", for example.
    static constexpr const char* kBonusHolders[] = { "XMBuildNode_2", "XMBuildNode_1", "XMBuildNode_0", "XMBuildNode_4",
        "XMBuildNode_5" };
    static constexpr int kBonuses = std::size(kBonusHolders);

    // Limited to the number of holders, so the panel never offers more choices than it can show.
    static int selectable() { return std::clamp(recall()->getLeftBonusCanSelectCount(), 0, kBonuses); }
    static std::vector<RefluenceBonusInfo*> chosenBonuses();
    static void fillFriend(SceneCell& row, int index);
    static void invite(const std::string& openId, bool isPending);
    void showBonuses();
    void select(int index);
    void getReward();

    // Index of the bonus that gives way when the limit is reached; -1 before the first choice.
    int m_lastChosen = -1;
};

bool RefluenceScene::init()
{
    if (!loadScene("publish/ui/youli/sszjl.ccbi"))
        return false;
    bind({ { "reward_btn", &RefluenceScene::getReward } });
    showList<SceneCell>("yl_view_list",
        { .file = "publish/ui/youli/sszjl_list.ccbi",
            .cellSize = { 606, 140 },
            .count = [] { return recall()->getLeftFriendCountBySort(); },
            .fill = fillFriend });
    listen({ ZQCMD_CSC_INVITE_LEFT_FRIEND, ZQCMD_CSC_GET_LEFT_FRIEND_BONUS }, &Screen::refresh);
    // A new list may have entirely different rows, so it's shown from its start. After the other
    // replies, refresh alone is enough.
    listen({ ZQCMD_CSC_GET_LEFT_FRIEND_LIST }, [this] {
        refresh();
        reloadListFromStart("yl_view_list");
    });
    return true;
}

void RefluenceScene::onEnter()
{
    requestOnOpen(*this, [] { DataPacketFactory::SendGetLeftFriendList(); });
    Screen::onEnter();
}

void RefluenceScene::refresh()
{
    const bool mayInvite = !recall()->isForbiddenInvite();
    scene()->setChildVisible("limit_time", mayInvite);
    scene()->setChildVisible("yl_view_list", mayInvite);
    // While the reply is awaited, a count of 0 only means that the list isn't known yet, so the
    // label for an empty list must wait. If inviting is forbidden, the label appears in any case.
    const bool isKnown = !DataPacketCache::Instance()->isAwaited(ZQCMD_CSC_GET_LEFT_FRIEND_LIST);
    scene()->setChildVisible("blank_label", !mayInvite || (isKnown && recall()->getLeftFriendCountBySort() == 0));
    scene()->setLableTTF("limit_time",
        format("%s - %s", ZQStringTool::getDayTime(recall()->getRefluenceStartTime()),
            ZQStringTool::getDayTime(recall()->getRefluenceEndTime())));
    // A reply may have changed how many bonuses can be chosen, so the choice starts anew. The
    // flags are in the manager's data and must be cleared before showBonuses draws them.
    for (auto* bonus : chosenBonuses())
        bonus->chosen = false;
    showBonuses();
    scene()->setBtnEnable("reward_btn", selectable() > 0);
    scene()->setLableTTF("reward_count", format("%s%d", StringManager::GetString(kTextAvailable), selectable()));
    reloadList("yl_view_list");
}

std::vector<RefluenceBonusInfo*> RefluenceScene::chosenBonuses()
{
    std::vector<RefluenceBonusInfo*> chosen;
    // Ends at the first index without a bonus, so the number of bonuses needn't be known here.
    for (int i = 0; auto* bonus = recall()->getLeftBonusInfo(i); ++i)
        if (bonus->chosen)
            chosen.push_back(bonus);
    return chosen;
}

void RefluenceScene::showBonuses()
{
    for (int i = 0; i < kBonuses; ++i) {
        auto& file = place(kBonusHolders[i], "publish/ui/youli/sszjl_jiangpin.ccbi",
            { { "gift_btn", [this, i] { select(i); }, kTouchDown } });
        auto* bonus = recall()->getLeftBonusInfo(i);
        // A holder without a bonus is hidden, and the loop goes on with the others.
        file.setVisible(bonus);
        if (!bonus)
            continue;
        const auto thing = ThingLookup::recall(bonus->kind, int(bonus->value));
        auto content = thing.find();
        // Chests all get the same picture here instead of their own icon.
        if (content && thing.kind == kIconChest)
            content->icon = Pictures::goodsIcon("D_ITEM_4411002");
        if (content)
            file.with<Button>(
                "gift_btn", [&](Button& button) { button.setBackgroundFrame(FrameCache::find(content->icon)); });
        file.setChildVisible("light", bonus->chosen);
        file.setChildVisible("gained", bonus->gained);
    }
}

void RefluenceScene::select(int index)
{
    auto* bonus = recall()->getLeftBonusInfo(index);
    // A bonus that the player already has can't be chosen, and nothing can be if no choice is
    // left.
    if (!bonus || bonus->gained || selectable() == 0)
        return;
    // With a limit of 1 and bonus 0 chosen, pressing bonus 2 clears bonus 0 and then sets bonus 2.
    // Pressing the last chosen bonus again at the limit clears it here, and the toggle below sets
    // it again, so it stays chosen. Below the limit, the same press removes it.
    if (auto* last = recall()->getLeftBonusInfo(m_lastChosen); last && std::ssize(chosenBonuses()) >= selectable())
        last->chosen = false; // the new choice replaces the previous one
    bonus->chosen = !bonus->chosen;
    if (bonus->chosen)
        m_lastChosen = index;
    showBonuses();
}

void RefluenceScene::getReward()
{
    std::vector<uint8_t> keys;
    // Each key is sent as one byte, so it must be in the range 0 to 255.
    for (auto* bonus : chosenBonuses())
        keys.push_back(uint8_t(bonus->key));
    // Without a choice, the button does nothing.
    if (!keys.empty())
        DataPacketFactory::SendGetLeftFriendBonus(keys);
}

void RefluenceScene::fillFriend(SceneCell& row, int index)
{
    auto* lapsed = recall()->getLeftFriendInfoBySortIndex(index);
    auto& file = *row.scene();
    file.setVisible(lapsed);
    if (!lapsed)
        return;
    file.setSprite("icon", GeneralManager::Instance()->getFaceFullPath(lapsed->faceId));
    file.setLableTTF("name", lapsed->name);
    file.fitChildWidth("name", 290);
    file.setLableTTF("status_word", lapsed->done ? kTextFriendBack : kTextFriendAway);
    // A negative limit means that there's no count to show. Otherwise the text has both numbers,
    // such as 2 and 5 for two invitations of five.
    fillPlaceholder(file, "invite_word",
        lapsed->countLimit < 0
            ? nullptr
            : ZQText::Create(StringManager::Format(kTextInvitations, lapsed->count, lapsed->countLimit), 440, 24, -1));

    // A friend who is done needs no button, so its picture and its word are hidden together.
    file.setChildVisible("btn", !lapsed->done);
    file.setChildVisible("btn_name", !lapsed->done);
    row.node<BitmapLabel>("btn_name")
        .setFontFile(lapsed->pending ? "publish/font/wenzi_anniu02.fnt" : "publish/font/wenzi_anniu03.fnt");
    file.setLableBMFont("btn_name", lapsed->pending ? kTextView : kTextInvite);
    // The handler has its own copy of the id. Whether the invitation is pending is fixed when the
    // row is filled, so the row must be reloaded after an invitation; refresh does this when the
    // reply arrives.
    row.bind("btn", [id = lapsed->openId, isPending = lapsed->pending] { invite(id, isPending); });
}

void RefluenceScene::invite(const std::string& openId, bool isPending)
{
    // A pending invitation isn't sent a second time; the player is only told about it.
    if (isPending)
        ZQTipManager::Instance()->ShowConfrimDialog(kTextInvitationSent);
    else
        DataPacketFactory::SendInviteLeftFriend(openId);
}

}

void addRecall()
{
    ViewRegistry::add<RefluenceScene>(kRecallView);
}

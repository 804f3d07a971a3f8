/*
 * Opens the menu for one member of the league and carries out the option that the player picks.
 * XianMeng_MemberOptPop::open chooses a scene file from the two roles and leaves it in s_file,
 * where init finds it. setMember then binds the buttons that this scene file contains to the
 * actions in kMemberOptions, and standBeside places the menu next to the arrow. An action receives
 * only the member's guid and looks up whatever else it needs when it runs.
 */
#include "GameUI/XianMeng/XianMeng_MemberOptPop.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/UnlessChanged.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Backdrop.h"
#include "GameUI/common/PlayerRow.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/people/ChatManager.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/people/SocialRequests.h"
#include "ModelManager/UserManager.h"

#include <cmath>

using namespace CProto;
using namespace engine;

namespace {

// Returns the scene file of the menu for a member. It depends on the roles of the player and the member in the league.
// Returns null if there's no menu.
const char* optionsAbout(const leagueMemberInfo& other)
{
    using enum eIdentity;
    // The player's own row is tested first, because it has the same menu for every role. An elder
    // who taps another elder or the leader passes all the middle tests and gets the plain menu at
    // the end, but a leader gets no menu there.
    const auto mine = XianMengDPManager::Instance()->getMyXianmengIdentity();
    if (other.guid == UserManager::Instance()->getGuid())
        return "publish/xianmeng/liebiao_chengyuan_tip01.ccbi";
    if (mine == leader && other.identity == member)
        return "publish/xianmeng/liebiao_chengyuan_tip04.ccbi";
    if (mine == leader && other.identity == elder)
        return "publish/xianmeng/liebiao_chengyuan_tip03.ccbi";
    if (mine == elder && other.identity == member)
        return "publish/xianmeng/liebiao_chengyuan_tip02.ccbi";
    return mine == member || mine == elder ? "publish/xianmeng/liebiao_chengyuan_tip.ccbi" : nullptr;
}

void changePost(uint64_t member, eLeagueMemberOptType option)
{
    DataPacketFactory::SendZQCMD_CSC_LEAGUE_MEMBER_OPT(
        XianMengDPManager::Instance()->getXianmengGuid(), member, option);
}

// Asks the question in a dialog of the screen below, the list of members, because this menu closes before the player
// answers. If the player's role in the league has changed by then, the action isn't carried out.
void askOverMembers(const DisplayText& question, const std::function<void()>& action)
{
    // This is a function and not a value, because the role has to be read again when the player
    // answers.
    auto ownPost = [] { return XianMengDPManager::Instance()->getMyXianmengIdentity(); };
    withView<Screen>(kLeagueMembersView, [&](Screen& list) {
        list.ask({ .text = question,
            .left = { .text = kTextOk, .action = unlessChanged(ownPost, action), .look = ButtonLook::Red },
            .right = { kTextCancel } });
    });
}

void handLeagueTo(uint64_t guid)
{
    // Without an entry there's no name for the question, so nothing is asked. The action keeps the
    // guid and not the pointer, because the list may be cleared before the answer.
    if (auto* member = XianMengDPManager::Instance()->getMemberDataByGuid(guid))
        askOverMembers(StringManager::Format(kTextReallyMakeLeader, std::string(member->name)),
            [guid] { changePost(guid, eLeagueMemberOptType::makeLeader); });
}

void expelMember(uint64_t guid)
{
    askOverMembers(kTextReallyExpelMember, [guid] { changePost(guid, eLeagueMemberOptType::expel); });
}

// The parameter is there only to fit the type of action in kMemberOptions.
void quitOwnLeague(uint64_t)
{
    auto* league = XianMengDPManager::Instance();
    if (league->getMyXianmengIdentity() == eIdentity::leader)
        return Screen::tip(kTextHandOverFirst);
    // The league's guid is read when the question is asked, so the request names the league that
    // the question was about.
    askOverMembers(kTextReallyLeaveLeague,
        [guid = league->getXianmengGuid()] { DataPacketFactory::SendZQCMD_CSC_LEAGUE_QUIT(guid); });
}

// Copies the name, because opening the chat closes all popups, and that clears the list of members.
void whisperToMember(uint64_t guid)
{
    if (auto* member = XianMengDPManager::Instance()->getMemberDataByGuid(guid))
        ChatManager::Instance()->onPrivateChat(guid, std::string(member->name));
}

// Each name is that of a button in the scene files. A scene file may have only some of them, and
// setMember skips the rest. The actions are plain function pointers, so a lambda here can't
// capture anything.
struct {
    const char* button;
    void (*action)(uint64_t member);
} constexpr kMemberOptions[] = {
    { "appoint", [](uint64_t guid) { changePost(guid, eLeagueMemberOptType::appointElder); } },
    { "demotion", [](uint64_t guid) { changePost(guid, eLeagueMemberOptType::demote); } },
    { "shanrang", handLeagueTo },
    { "fire", expelMember },
    { "quit", quitOwnLeague },
    { "check", PlayerRow::open },
    { "chat", whisperToMember },
    { "add", [](uint64_t guid) { DataPacketFactory::SendFriendOperation(eFriendOperation::ask, guid); } },
};

}

void XianMeng_MemberOptPop::open(uint64_t guid, Node& arrow)
{
    auto* member = XianMengDPManager::Instance()->getMemberDataByGuid(guid);
    auto* file = member ? optionsAbout(*member) : nullptr;
    if (!file)
        return;
    // Must come before ShowPopup, because init takes no parameters and loads whatever s_file
    // names.
    s_file = file;
    if (auto* popup = as<XianMeng_MemberOptPop>(CGame::Instance()->ShowPopup(kLeagueMemberOptionsView))) {
        popup->setMember(guid);
        popup->standBeside(arrow);
    }
}

bool XianMeng_MemberOptPop::init()
{
    if (!loadScene(s_file))
        return false;
    closeOnTouchBeside(*this, kTouchUpInside);
    return true;
}

void XianMeng_MemberOptPop::onExit()
{
    Screen::onExit();
    // The pointer is null if the arrow's row is already gone, or if standBeside was never called.
    if (m_arrow)
        m_arrow->setRotation(0);
}

void XianMeng_MemberOptPop::setMember(uint64_t guid)
{
    for (auto& option : kMemberOptions) {
        auto choose = [this, guid, action = option.action] {
            close();
            action(guid);
        };
        if (scene()->hasMember(option.button))
            bind(option.button, choose, kTouchDown);
    }
    // Only scene files with this node change with friendship. For a friend, the small background
    // replaces the big one and the node is hidden. standBeside measures the visible background, so
    // setMember has to run before it.
    if (!scene()->hasMember("addFriendNode"))
        return;
    const bool isFriend = FriendManager::Instance()->getFriendInfoByGuid(guid);
    scene()->setChildVisible("bgSmall", isFriend);
    scene()->setChildVisible("bgBig", !isFriend);
    scene()->setChildVisible("addFriendNode", !isFriend);
}

void XianMeng_MemberOptPop::standBeside(Node& arrow)
{
    // The menu's height counts in these limits. If it's 300 high, half is 150, so its y stays
    // between 240 and 620: an arrow at 700 gives 620, and one at 100 gives 240.
    constexpr float kLowest = 90, kHighest = 770;
    m_arrow = &arrow;
    arrow.setRotation(180);
    auto* big = scene()->optionalMember("bgBig");
    const float half = std::floor(scene()->getChildContentSize(big && big->isVisible() ? "bg2" : "bg1").height / 2);
    // The arrow's position is relative to its row, so it goes through world coordinates into those
    // of this popup.
    const auto at = toNodeSpace(arrow.getParent()->toWorldSpace(arrow.getPosition()));
    scene()->setPosition(
        at.x - scene()->getChildContentSize("check").width, std::max(std::min(at.y, kHighest - half), kLowest + half));
}

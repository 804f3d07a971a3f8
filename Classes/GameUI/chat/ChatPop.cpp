/*
 * Everything here depends on the partner's guid in the ChatManager: init() uses it to choose the
 * scene file for a friend or for others, and onAdd() reads it again for the request. onExit() ends
 * the menu in the manager.
 */
#include "GameUI/chat/ChatPop.h"

#include "Base/GameSize.h"
#include "GameUI/common/Backdrop.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/people/SocialRequests.h"

#include <algorithm>

using namespace engine;

bool ChatPop::init()
{
    const uint64_t guid = ChatManager::Instance()->getPlyGuid();
    const bool isFriend = FriendManager::Instance()->getFriendInfoByGuid(guid);
    if (!loadScene(isFriend ? "publish/Common/UI/liaotian_tip02.ccbi" : "publish/Common/UI/liaotian_tip.ccbi"))
        return false;
    closeOnTouchBeside(*this, kTouchUpInside);
    // Viewing the profile leaves the menu open, unlike the other two choices.
    bind(
        "check", [guid] { DataPacketFactory::SendBasicUserInfo(guid); }, kTouchDown);
    bind("chat", &ChatPop::onChat, kTouchDown);
    if (scene()->hasMember("add"))
        bind("add", &ChatPop::onAdd, kTouchDown);
    return true;
}

void ChatPop::onExit()
{
    Screen::onExit();
    ChatManager::Instance()->setShowPop(false);
    ChatManager::Instance()->endMenu();
}

// The panel's position is the middle of its upper edge.
void ChatPop::setPopPos(Point nextTo)
{
    // The left edge goes to the point unless the menu would leave the screen. For a point at (100,
    // 100), x becomes 196, and y is raised from 80 to 264 so that the lower edge is at 0.
    constexpr float kHalfWidth = 96, kHeight = 264, kDrop = 20;
    scene()->setPosition(std::clamp(nextTo.x + kHalfWidth, kHalfWidth, kGameSize.width - kHalfWidth),
        std::clamp(nextTo.y - kDrop, kHeight, kGameSize.height - kDrop));
}

void ChatPop::onChat()
{
    // This comes before close(), because onExit() ends the menu in the manager.
    ChatManager::Instance()->onPrivateChat();
    close();
}

void ChatPop::onAdd()
{
    DataPacketFactory::SendFriendOperation(CProto::eFriendOperation::ask, ChatManager::Instance()->getPlyGuid());
    close();
}

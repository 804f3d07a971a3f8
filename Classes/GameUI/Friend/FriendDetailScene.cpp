/*
 * Shows a player's details and offers what can be done with that player. init() draws the facts
 * once from the records in FriendManager, which must be there before the screen is created, and
 * keeps the guid and the name for later. refresh() picks the visible buttons, depending on whether
 * the player is a friend at that moment. The server's reply to an operation arrives in
 * onOperation(), which updates the friend list and then the buttons.
 */
#include "GameUI/Friend/FriendDetailScene.h"

#include "Base/TextIds.h"
#include "Extensions/UntrustedText.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/PlayerRow.h"
#include "GameUI/common/SlotFrame.h"
#include "Model/title.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/formation/BattleMapManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/people/ChatManager.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/people/MailManager.h"
#include "ModelManager/people/SocialRequests.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/TitleManager.h"
#include "ModelManager/UserManager.h"
#include "network/commands/Request.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;
using CProto::eFriendOperation;

static constexpr float kDetailFactWidth = 290;

bool FriendDetailScene::init()
{
    auto* friends = FriendManager::Instance();
    auto* player = friends->getPlayerDetailData();
    if (!player || !loadScene("publish/Common/UI/friendxx_bg.ccbi"))
        return false;
    // The record in the friend list is preferred if there is one. The league and the membership
    // still come from the data fetched for this screen.
    if (auto* known = friends->getFriendInfoByGuid(player->guid))
        player = known;
    // Copies, because the record can leave the friend list while the screen is open, for example
    // when the friend is removed.
    m_guid = player->guid;
    m_name = std::string(player->name);
    showCommonInfo(*player);
    showLeague();
    showMembership();
    showZhenxingInfo(*player);

    auto text = StringManager::GetString;
    placeButton("button_chat", kShortButton, text(kTextWithFriend) + text(kTextChat), &FriendDetailScene::onChat);
    placeButton("button_mail", kShortButton, text(kTextWithFriend) + text(kTextWrite), &FriendDetailScene::onMail);
    placeButton("button_deleteFriend", kShortButton, text(kTextDelete), &FriendDetailScene::onDelete, ButtonLook::Red);
    namespace server = DataPacketFactory;
    bind({ { "closebtn", &Screen::close }, { "huiyuanBtn", &FriendDetailScene::onMembership },
        { "button_addFriend", [=, this] { server::SendFriendOperation(eFriendOperation::ask, m_guid); } },
        { "battleArrayBtn", [=, this] { server::SendOthers_ZQCMD_CSC_BASICARRAY_INFO(m_guid); } } });
    listen({ ZQCMD_CSC_FRIENDINFO_LIST }, &Screen::refresh);
    listen({ ZQCMD_CSC_FRIEND_OP }, &FriendDetailScene::onOperation);
    // If the connection is lost before the reply, the operation is assumed to have worked. The
    // guid then comes from the request, as there is no reply to read. Only a removal changes the
    // local list.
    assumeDoneOnReconnect(*this, { ZQCMD_CSC_FRIEND_OP }, [] {
        const auto lost = lastRequest<CProto::ZQCMD_CSC_FRIEND_OPCS>();
        if (lost.opType == eFriendOperation::remove) // if they are still friends, the server's next list says so
            FriendManager::Instance()->DeleteFriendById(lost.guid);
    });
    return true;
}

void FriendDetailScene::refresh()
{
    const bool isFriend = FriendManager::Instance()->getFriendInfoByGuid(m_guid);
    for (auto* holder : { "button_chat", "button_mail", "button_deleteFriend" })
        scene()->setChildVisible(holder, isFriend);
    // Players can't add themselves, so the button is also hidden in their own details.
    scene()->setChildVisible("button_addFriend", !isFriend && m_guid != UserManager::Instance()->getGuid());
}

void FriendDetailScene::showCommonInfo(const CProto::stFriendDataProto& player)
{
    auto figure = GeneralManager::Instance()->getModelFullPath(player.faceID);
    // Without a model for the face, -1 picks one fixed picture and other ids pick the other.
    if (figure.empty())
        figure = Pictures::card(player.faceID == -1 ? "nvzhujue" : "nanzhujue");
    scene()->setSprite("sprite_model", figure);
    PlayerRow::show(*scene(), { m_guid, m_name, player.faceID, player.level, player.viplevel, player.power },
        { .head = "",
            .name = "label_fiendName",
            .vip = "sprite_vip",
            .level = "label_level",
            .power = "label_zhanli",
            .powerGroup = "",
            .membership = "",
            .friendMark = "",
            .nameWidth = 224 });

    // A negative id and an id without a title record both lead to the text for no title.
    auto* title = player.title_id < 0 ? nullptr : TitleManager::Instance()->getTitleInfoById(player.title_id);
    showUntrustedLine(
        *scene(), "label_title", title ? title->name() : StringManager::GetString(kTextNoneYet), kDetailFactWidth);
}

void FriendDetailScene::showLeague()
{
    constexpr float kLevelWidth = 80;
    auto* league = FriendManager::Instance()->getPlayerLeagueInfo();
    if (!league || league->name.empty())
        return;
    // The name gets 290 - 80 = 210, which leaves 80 for the level. The level is placed last, as
    // its position depends on the finished name.
    showUntrustedLine(*scene(), "xianmengName", std::string(league->name), kDetailFactWidth - kLevelWidth);
    showOrHide(*scene(), "xianmengLv", league->level > 0 ? levelText(league->level) : "");
    placeBehind(*scene(), "xianmengLv", "xianmengName");
}

void FriendDetailScene::showMembership()
{
    constexpr int kInDetails = 3, kOrdinary = 1, kSuper = 2;
    const int flag = FriendManager::Instance()->getPlayerDetailHuiyuanFlag();
    // The node needs a flag of 1 or 2, and memberships must be switched on for this place.
    scene()->setChildVisible(
        "huiyuanNode", Character::Instance()->getIsHuiyuanShow(kInDetails) && (flag == kOrdinary || flag == kSuper));
    scene()->setSpriteFrame(
        "huiyuanIcon", format("publish/Common/UI/vip.plist#%s_icon.png", flag == kSuper ? "cjhy" : "ozhy"));
}

void FriendDetailScene::showZhenxingInfo(const CProto::stFriendDataProto& player)
{
    constexpr float kStep = 104;
    bool anybody = false;
    for (int slot = 0; slot < kFormationColumns; ++slot) {
        const auto holder = format("general%d", slot + 1);
        const auto [id, level] = player.generals[slot];
        // Slots without a known general are hidden. centreVisible() arranges the rest, so it has
        // to run after the loop, and its names must match the holders built here.
        const bool known = GeneralManager::Instance()->getGeneralInfoByID(id);
        scene()->setChildVisible(holder, known);
        if (!known)
            continue;
        anybody = true;
        auto& frame = SlotFrame::in(*scene(), holder).showGeneral(id, level);
        for (auto* part : { "itemlevel", "leveldi" })
            frame.setChildVisible(part, level >= 0);
    }
    centreVisible(*scene(), { "general1", "general2", "general3", "general4", "general5" }, kStep);
    scene()->setLableTTF("label_zhenfa", anybody ? BattleMapManager::Instance()->getMapName(player.map_id) : "");
}

void FriendDetailScene::onChat()
{
    DataPacketFactory::SendFriendOperation(eFriendOperation::chat, m_guid);
    ChatManager::Instance()->onPrivateChat(m_guid, m_name);
    close();
}

void FriendDetailScene::onMail()
{
    DataPacketFactory::SendFriendOperation(eFriendOperation::writeMail, m_guid);
    // The recipient is set before the popup opens, because ShowPopup() gets only the view id.
    MailManager::Instance()->setSendGuid(m_guid);
    CGame::Instance()->ShowPopup(kMailSendView);
}

void FriendDetailScene::onDelete()
{
    // Captures the guid and not the screen, so the answer to the question does not depend on this
    // screen still being open.
    auto remove = [guid = m_guid] { DataPacketFactory::SendFriendOperation(eFriendOperation::remove, guid); };
    ask({ .text = kTextReallyRemoveFriend,
        .left = { .text = kTextOk, .action = remove, .look = ButtonLook::Red },
        .right = { kTextCancel } });
}

void FriendDetailScene::onMembership()
{
    close();
    CGame::Instance()->ShowPopup(kMembershipView);
}

void FriendDetailScene::onOperation()
{
    auto* friends = FriendManager::Instance();
    const auto [type, guid, success] = friends->GetOperationRet();
    // Failed operations and replies about other players change nothing here.
    if (!success || guid != m_guid)
        return;
    // Must come before refresh(), which looks the guid up in the friend list: the friend's buttons
    // then give way to the one for adding.
    if (type == eFriendOperation::remove)
        friends->DeleteFriendById(guid);
    refresh();
}

// Handles replies about logging in, entering the game, and leaving it.

#include "App/NetworkScene.h"
#include "Base/TextIds.h"
#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/LoginServer.h"
#include "ModelManager/ReplyViews.h"
#include "ModelManager/UserManager.h"
#include "ModelManager/VersionManager.h"
#include "network/commands/Replies.h"
#include "network/DataPacketCache.h"
#include "network/protocol/CharacterMessages.h"
#include "network/protocol/LoginMessages.h"
#include "network/protocol/SessionMessages.h"
#include "network/SocketThread.h"
#include "Update/FirstStartScene.h"

using namespace CProto;
using engine::log;

namespace {

LoginManager* login()
{
    return LoginManager::Instance();
}

ZQTipManager* tips()
{
    return ZQTipManager::Instance();
}

// Called when the server has refused a login. Shows the reason, if there is one.
void refuse(std::string_view why)
{
    // An empty reason skips only the dialog. The waiting layer is closed and the login is ended
    // either way.
    if (!why.empty())
        tips()->ShowConfrimDialog(std::string(why));
    tips()->CloseWaitingLayer();
    login()->logout();
}

// The checks run in a fixed order: redirect, refusal, resource version. Only a reply that passes
// all three sets the session id and starts the key agreement, so a refused or outdated client
// keeps neither.
void loggedIn(const ZQCMD_CSC_LOGINSC& reply)
{
    constexpr int kElsewhere = 4;
    if (reply.result == kElsewhere && login()->followRedirect())
        return;
    // Reached with result 4 only if no redirect was followed. Without a message the player gets
    // the general text. With one, the next check catches the reply, since 4 isn't 0, and shows the
    // server's own words.
    if (reply.result == kElsewhere && reply.message.empty())
        return refuse(StringManager::Format(kTextServerUnreachable, 1, 1));
    if (reply.result != 0)
        return refuse(reply.message);
    int version = FirstStartScene::GetCurrVersion();
    log("login check res version %d %d", reply.min_res_version, version);
    // With 118 installed and 120 required, the login ends and the update to 120 starts. With 120
    // installed, the login goes on, as equal versions are enough.
    if (version < reply.min_res_version) {
        login()->logout();
        return FirstStartScene::updateTo(reply.min_res_version);
    }
    DataPacket::SetSessionId(reply.session_id);
    DataPacketCache::Instance()->AgreeOnKey(reply.encrypt_info);
}

void keyAgreed(const ZQCMD_CSC_PUBLICYSC& reply)
{
    // Stored first, so that the sid is already in place while the login manager handles the rest
    // of the reply.
    UserManager::Instance()->setSid(std::string(std::string_view(reply.login_ret.sid)));
    login()->handlePartlist_publisY(reply);
}

void dispatched(const ZQCMD_CSC_GSDISPATCHSC& reply)
{
    tips()->CloseWaitingLayer();
    // The connection is dropped before the result is looked at, so a refusal also ends it.
    CGame::Instance()->DisConnect();
    if (reply.result != 0)
        return refuse(reply.message);
    auto& [number, servers, guid] = reply.dispatch_info;
    DataPacket::SetGuid(guid);
    UserManager::Instance()->setGuid(guid);
    // Clears the id that `loggedIn` set for the connection just closed. `gameServerAnswered` sets
    // the next one, which must not be 0.
    DataPacket::SetSessionId(0);
    LoginServer::Instance()->setGameServerList(servers);
    // Comes last, when the guid, the cleared session id and the server list are all set.
    login()->logon(true);
}

void gameServerAnswered(const ZQCMD_CSC_GSLOGINSC& reply)
{
    if (reply.result != 0)
        return refuse(reply.message);
    ENGINE_ASSERT(reply.session_id != 0, "Server's sessionid is error.");
    DataPacket::SetSessionId(reply.session_id);
    // An account state of 0 leads to the opening video. For other players nothing changes on the
    // screen yet, and `entered` closes the waiting layer later.
    bool isNewPlayer = reply.gs_login_ret.account_state == 0;
    if (isNewPlayer) {
        CGame::Instance()->ClosePopupsAndChangeView(kLoginScene, kOpeningVideoView);
        tips()->CloseWaitingLayer();
    }
}

void queued(const ZQCMD_SC_ENTER_WAITINGSC& place)
{
    // The count is updated by each such message, but the view is opened only if it isn't showing
    // already. The count is set first, so it's current when the view opens.
    login()->setWaittingCount(int(place.waiting_count));
    if (CGame::Instance()->CurViewID() != kQueueView)
        CGame::Instance()->ClosePopupsAndChangeView(kLoginScene, kQueueView);
}

void entered(const ZQCMD_SC_ENTERGAME_FINISHSC& reply)
{
    log("HandleMessage_enterGame");
    // Runs even if the result is an error.
    VersionManager::Instance()->saveLocalData();
    if (reply.result != 0)
        return refuse(StringManager::GetString(kTextServerHungUp));
    // From here on, `connectionLost` reports a lost connection with the error dialog instead of
    // logging out.
    CGame::Instance()->setInGame(true);
    login()->setLoginState(kEntered);
    tips()->CloseWaitingLayer();
}

void characterCreated(const ZQCMD_CREATECHARSC& reply)
{
    log("HandleMessage_CharData");
    if (reply.result == 0) {
        // The waiting layer stays open after a success. It's closed only after a failure, when the
        // player has to use the creation view again.
        login()->setLoginState(kCharacterCreated);
    } else {
        tips()->CloseWaitingLayer();
        withView<CharacterView>(kCreateActorView, [](auto& view) { view.onNotifyMsgErr(); });
    }
}

void namesCame(const ZQCMD_RANDNAMESC& reply)
{
    UserManager::Instance()->setNextSeed(reply.seed);
    UserManager::Instance()->setNameList(reply.names);
}

void renamed(const ZQCMD_RENAMESC& reply)
{
    if (reply.result == 0)
        CGame::Instance()->ClosePopup(kRenameView);
}

void kicked(const ZQCMD_SC_KICKSC& kick)
{
    log("HandleMessage_ZQCMD_KICKED");
    // With this flag cleared, `connectionLost` can't open its error dialog over the reason for the
    // kick.
    CGame::Instance()->setInGame(false);
    // The server now closes the connection, and the client must ignore this. Otherwise the title screen would open
    // before the player has read the reason.
    SocketThread::Instance()->SetSocketUnEffect();
    std::string why(std::string_view(kick.kick_text));
    tips()->ShowKickOffConfirmDialog(why.empty() ? StringManager::GetString(kTextServerHungUp) : why);
    DataPacketCache::Instance()->ClearCache();
}

void connectionLost()
{
    tips()->StopWaiting();
    // Without this reset, a gap in the sequence numbers of the server's last messages would be reported as a second
    // error.
    DataPacketCache::Instance()->resetSeq();
    auto* game = CGame::Instance();
    if (game->isInGame()) {
        // Cleared before the dialog opens, so a second report of the loss takes the other branch
        // and opens no second dialog.
        game->setInGame(false);
        NetworkScene::Instance()->ShowErrorDialog();
    } else if (SocketThread::Instance()->isOk()) {
        login()->logout();
    }
}

}

// `onReply` gets no command, as the handler's parameter type tells which message it takes. The
// last two handlers need no message content, so they're registered by command.
void addSessionReplies()
{
    onReply(loggedIn);
    onReply(keyAgreed);
    onReply(dispatched);
    onReply(gameServerAnswered);
    onReply(queued);
    onReply(entered);
    onReply(characterCreated);
    onReply(namesCame);
    onReply(renamed);
    onReply(kicked);
    onCommand(ZQCMD_CSC_TOKENREFRESH, [] { login()->invokeVQRefreshToken(); });
    onCommand(kConnectionLost, connectionLost);
}

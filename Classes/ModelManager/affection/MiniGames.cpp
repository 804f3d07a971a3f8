// Starting a general's mini-game, and returning from it.

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/affection/AffectionRequests.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/trade/ShopManager.h"
#include "network/protocol/AffectionSyncMessages.h"

namespace {

// The generals' games. They aren't in a table, because each game's pictures are made for one general.
struct MiniGame {
    // Rows are found by this id in getGameTypeByGenID, which goes from general to type.
    int general;
    GAME_TYPE type;
    ViewId view;
};
// Look-ups take the first row that fits, and they go by general as well as by type. So a general
// or a type that occurs twice would hide its later row.
constexpr MiniGame kMiniGames[] = {
    { 95, kFlyGame, kFlyGameView },
    { 121, kBubbleGame, kBubbleGameView },
    { 84, kHuntGame, kHuntGameView },
};

}

// Gives kNoGame for a general without a row, which isCurGameAvailable uses to tell whether there's
// a game at all.
GAME_TYPE EmotionManager::getGameTypeByGenID(int general)
{
    auto* game = firstWith(kMiniGames, &MiniGame::general, general);
    return game ? game->type : kNoGame;
}

bool EmotionManager::isCurGameAvailable()
{
    return getCurEmotionAdmireInfo() && getGameTypeByGenID(m_general) != kNoGame;
}

bool EmotionManager::checkStartGame()
{
    // Forgets the previous game before asking the server. The type is set again only in
    // doStartGame, so it stays kNoGame while the reply is awaited.
    m_gameType = kNoGame;
    auto* general = getCurEmotionAdmireInfo();
    // The number of plays isn't lowered here. It changes when the reply to the finished game
    // brings the number that's left.
    if (!general || general->gameCnt() <= 0)
        return false;
    DataPacketFactory::Send_ZQCMD_CSC_GENERAL_GAME_BEGIN(m_general);
    return true;
}

void EmotionManager::parseZQCMD_CSC_GENERAL_GAME_BEGIN(const CProto::ZQCMD_CSC_GENERAL_GAME_BEGINSC& reply)
{
    bool granted = reply.result == 1;
    // A refusal also clears the previous play, so its ticket and score can't be mixed with a later
    // game.
    m_play = granted ? Play { reply.general_id, reply.token } : Play {};
    if (m_meeting)
        m_meeting->onGameCheck(granted);
}

void EmotionManager::doStartGame()
{
    if (!getCurEmotionAdmireInfo())
        return;
    // If the general has no game, no row has the type kNoGame, and the view stays as it is.
    m_gameType = getGameTypeByGenID(m_general);
    if (auto* game = firstWith(kMiniGames, &MiniGame::type, m_gameType))
        CGame::Instance()->ChangeView(kMiniGameScene, game->view);
}

void EmotionManager::onShareGameResult(int score)
{
    m_play.score = score;
    ShopManager::Instance()->setShareSceneType(kShareMiniGame);
    CGame::Instance()->ShowPopup(kSharePhotoView, true);
}

void EmotionManager::onGameOver(int score)
{
    // The general and the ticket stay in m_play, because onDirectVisit below and sendGameResult
    // later still need them.
    m_play.score = score;
    m_play.over = true;
    m_gameType = kNoGame;
    // The game's scene has no buttons for leaving it. So this opens the general's place, or if that's impossible, the
    // world map.
    if (!onDirectVisit(m_play.general))
        CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kWorldMapView);
}

void EmotionManager::sendGameResult()
{
    m_play.over = false;
    // The score is sent XORed with the ticket: a score of 100 with ticket 7 goes out as 99, and 99
    // XOR 7 gives 100 again.
    DataPacketFactory::Send_ZQCMD_CSC_GENERAL_GAME_END(
        m_play.general, m_play.ticket, uint32_t(m_play.score) ^ m_play.ticket);
}

void EmotionManager::parseZQCMD_CSC_GENERAL_GAME_END(const CProto::ZQCMD_CSC_GENERAL_GAME_ENDSC& reply)
{
    // After a failure, m_play keeps its general, ticket and score.
    if (reply.result != 1)
        return;
    setGameCntByID(reply.general_id, reply.plays_left);
    if (m_meeting)
        m_meeting->updateBtnState();
    m_play = {};
}

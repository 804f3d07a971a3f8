// Handlers for replies about generals, their cultivation and travels, and the formation.

#include "Framework/Reconnect.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/generals/WanderManager.h"
#include "ModelManager/generals/YuanManager.h"
#include "network/commands/Replies.h"
#include "network/protocol/GeneralGrowthMessages.h"
#include "network/protocol/GeneralMessages.h"
#include "network/protocol/TravelMessages.h"

using namespace CProto;

// The manager instances used in the lambdas are fetched when a message is handled, not while the
// handlers are being registered.
void addGeneralReplies()
{
    onReply(&GeneralManager::parseGeneralList);
    onResynced([] { GeneralManager::Instance()->dropMissing(); });
    onReply(&GeneralManager::parseSummonResult);

    onReply(&BattleArrayManager::parseBattleGeneralsData);
    onReply(&BattleArrayManager::parseChangeResult);
    // Edits to the formation wait for an answer from the server. When answers are lost, they are
    // dropped and the flag is set in the same step.
    onAnswersLost([] {
        BattleArrayManager::Instance()->dropEdits();
        BattleArrayManager::Instance()->m_staysAsItWas = true;
    });

    // Practice and its rebuild variant share the layout PracticeReply, so the type alone can't
    // tell them apart and each message is registered by its id. The lambda is needed because
    // showPractiseRET takes only the result number.
    auto practised = [](const PracticeReply& reply) { YuanManager::Instance()->showPractiseRET(reply.result); };
    onMessage<ZQCMD_CSC_GENERAL_PRACTICESC>(practised);
    onMessage<ZQCMD_CSC_GENERAL_PRACTICE_REBUILDSC>(practised);
    onReply(&YuanManager::trainResult);
    onReply(&YuanManager::trainingConfirmed);
    onReply(&YuanManager::parse_pre_transmit_query);
    onReply(&YuanManager::showTransmitRET);
    onReply(&YuanManager::fateResultCallback);

    onReply(&WanderManager::parseWanderDetailData_dynamic);
    onReply(&WanderManager::parseWanderUseMoneyData_dynamic);
    onReply(&WanderManager::parseWanderBeginData_dynamic);
    onReply(&WanderManager::parseWanderGetRewardData_dynamic);
}

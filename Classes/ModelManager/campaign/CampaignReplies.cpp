// Handlers for replies about the campaign, the results of battles, rankings and the boss challenge.

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/adventures/ChuangGongManager.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/campaign/RankManager.h"
#include "ModelManager/campaign/ResultManager.h"
#include "network/commands/Replies.h"
#include "network/protocol/AppraisalMessages.h"
#include "network/protocol/PveMessages.h"

namespace {

// An empty list opens no popup and leaves the previous results in ResultManager.
void showAppraised(const CProto::ZQCMD_CSC_ITEM_LISTSC& appraised)
{
    if (appraised.items.empty())
        return;
    // The results have to be stored before the popup opens, so that they're there when it's shown.
    ResultManager::Instance()->setJianbaoBatchResultData(appraised);
    CGame::Instance()->ShowPopup(kBatchUseView);
}

}

// Only the handler is passed, so the kind of reply has to follow from the type of its parameter.
// For a new reply, that type is what ties the handler to the message.
void addCampaignReplies()
{
    onReply(&PveManager::parseDymic_full);
    onReply(&PveManager::parseDymic_sync);
    onReply(&PveManager::parseDymic_batch);
    onReply(&PveManager::parseDymic_syncData);
    onReply(&PveManager::parseChallengeReward);

    onReply(&ResultManager::parseResultData);
    // A plain function can be registered like the managers' methods, which suits a reply that
    // needs both a manager and a popup.
    onReply(showAppraised);

    onReply(&RankManager::parseRankList);
    onReply(&RankManager::parseAfterPveUpdateRank);

    onReply(&ChuangGongManager::parseBOSS_LIST_SC);
    onReply(&ChuangGongManager::parseBOSS_BATTLE_SC);
    onReply(&ChuangGongManager::parseBOSS_CNT);
    onReply(&ChuangGongManager::parseBOSS_REST_CLEAR);
}

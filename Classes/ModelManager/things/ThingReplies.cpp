// Handlers for replies about the bag, rewards and the shops.

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/file/files.h"
#include "Framework/CGame.h"
#include "Framework/PendingPushes.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/generals/YuanManager.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/ReplyViews.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/MixManager.h"
#include "ModelManager/trade/GiftManager.h"
#include "ModelManager/trade/ShopManager.h"
#include "ModelManager/UserManager.h"
#include "ModelManager/VersionManager.h"
#include "network/commands/Replies.h"
#include "network/protocol/BagMessages.h"
#include "network/protocol/ExchangeMessages.h"
#include "network/protocol/ItemMessages.h"
#include "network/protocol/RewardMessages.h"
#include "network/protocol/StoreMessages.h"

using namespace CProto;

namespace {

// Takes over a new state of the bag. One message covers items and equipment, so both kinds of data
// get the same version number before the contents are parsed.
void bagChanged(const ZQCMD_SC_USERBAG_SYNSC& message)
{
    VersionManager::Instance()->setVersion_dynamic(kItemData, message.version);
    VersionManager::Instance()->setVersion_dynamic(kEquipData, message.version);
    InventoryManager::Instance()->parseInventory(message);
}

// Handles the replies to the requests that ThingRequests.cpp sends with ZQCMD_CSC_ITEM_OPERCS. A
// result of 0 is success. Replies to other operations, such as wear and sell, cause nothing here.
void itemOperated(const ZQCMD_CSC_ITEM_OPERSC& reply)
{
    const bool changesBag = reply.operation == eItemOperation::use || reply.operation == eItemOperation::strengthen
        || reply.operation == eItemOperation::refine;
    // The reply has no new bag contents, so a push has to follow, which bagChanged handles. After
    // a failure the bag stays the same, and waiting for a push would be wrong.
    if (changesBag && reply.result == 0)
        expectPush(ZQCMD_SC_USERBAG_SYN);
    // Strengthening and refining report failures too, so the result is passed on whatever its
    // value is.
    if (reply.operation == eItemOperation::strengthen)
        InventoryManager::Instance()->setOperationResult(
            { int(reply.operation), reply.result, reply.bag, reply.gridid });
    else if (reply.operation == eItemOperation::refine)
        withView<RefineView>(kRefineView, [&](auto& view) { view.updateResult(reply.result, reply.gridid); });
}

// The two gains are only read on success. They're passed on in the order in which the server sends
// them.
void generalFed(const ZQCMD_CSC_ITEM_2_EXPSC& reply)
{
    if (reply.result == 0)
        YuanManager::Instance()->item2LevelUpRET(int(reply.gains[0]), int(reply.gains[1]));
}

void batchUsed(const ZQCMD_CSC_ITEM_BAT_OPER_RETSC& message)
{
    if (!message.success || message.lines.empty())
        return;
    // The data is stored first, so that the popup finds it when it opens.
    ResultManager::Instance()->setBatchUseResultData(message);
    CGame::Instance()->ShowPopup(kBatchUseView);
}

// Deletes the player's stored receipt once the server has delivered the purchase. The file name
// comes from the guid of the current user, so a guid of 42 gives "42.receipt". The message's
// contents aren't needed.
void purchaseDelivered(const ZQCMD_CS_PAYIOSSC&)
{
    auto receipt = engine::format("%lld.receipt", int64_t(UserManager::Instance()->getGuid()));
    engine::Files::remove(ModelParseUtil::get_file_write_path_root(receipt));
    engine::log("Handle_IAPPAY_FINISHED_DELIVERED");
}

}

// Registers the handlers. No message ids appear here: the type of a handler's parameter determines
// which message it gets, so changing that type also changes the registration.
void addThingReplies()
{
    onReply(bagChanged);
    onResynced([] { InventoryManager::Instance()->dropMissing(); });
    onReply(&InventoryManager::parseDiscardEquip);
    onReply(itemOperated);
    onReply(generalFed);
    onReply(batchUsed);
    onReply(&MixManager::parseZQCMD_CSC_EQUIP_PIECE_COMPOSE);

    onReply(&GiftManager::parseRewardData_dynamic);
    onReply(&GiftManager::parseFetchData_dynamic);

    onReply(&ShopManager::parseStoreItemData_dynamic);
    onReply(&ShopManager::parseBuyData_dynamic);
    onReply(&ShopManager::parseMysticItemData_dynamic);
    onReply(&ShopManager::parseMysticBuyData_dynamic);
    onReply(&ShopManager::parsePurchaseData_dynamic);
    onReply(&ShopManager::parse_ZQCMD_CSC_ZHAOCAIFU_DETAIL);
    onReply(purchaseDelivered);
}

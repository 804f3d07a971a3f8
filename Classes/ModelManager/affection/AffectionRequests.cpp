// Requests about the generals' affection for the player, and about the world map on which generals live.

#include "ModelManager/affection/AffectionRequests.h"

#include "engine/base/log.h"
#include "network/commands/Request.h"
#include "network/protocol/AffectionMessages.h"
#include "network/protocol/AffectionSyncMessages.h"
#include "network/protocol/ScenarioMessages.h"

using namespace CProto;

#include "network/commands/defined.def"

#include "ModelManager/affection/AffectionRequests.def"

void DataPacketFactory::SendGeneralGift(int general, int tableIndex, int gift, int type)
{
    // The placeholders expect ints, so a parameter that gets another type needs a different
    // placeholder here too.
    engine::log(
        "SendGeneralGift: generalid = %d, tableidx = %d, giftid = %d, gifttype = %d", general, tableIndex, gift, type);
    // The lambda captures the arguments by reference, so it has to run before this function
    // returns. The gift's id travels in `present`, next to its type and the table index.
    pay<ZQCMD_CSC_GENERAL_PRESENTCS>([&](auto& body) {
        body.general_id = general;
        body.present = gift;
        body.table_index = tableIndex;
        body.type = type;
    });
}

void DataPacketFactory::SendChatStory(int general, int scenario, int story, int option)
{
    engine::log("SendChatStory: generalid = %d, storyid = %d, option = %d", general, story, option);
    // Unlike gifts and dates, this goes through `request` instead of `pay`. The server gets the
    // place as well as the story and the chosen option.
    request<ZQCMD_CSC_CHAT_STORYCS>([&](auto& body) {
        body.general_id = general;
        body.story = story;
        body.option = option;
        body.scenario = scenario;
    });
}

void DataPacketFactory::SendAskDate(int general, int scenario)
{
    engine::log("SendAskDate: generalid = %d, scenario_id = %d", general, scenario);
    pay<ZQCMD_CSC_ASK_DATECS>([&](auto& body) {
        body.general_id = general;
        body.scenario = scenario;
    });
}

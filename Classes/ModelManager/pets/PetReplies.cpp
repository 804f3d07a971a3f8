// Handlers for replies about pets, skills and card draws.

#include "Framework/Reconnect.h"
#include "ModelManager/cards/DrawCardManager.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/skills/SkillManager.h"
#include "network/commands/Replies.h"
#include "network/protocol/CardDrawMessages.h"
#include "network/protocol/GodGeneralMessages.h"
#include "network/protocol/SkillMessages.h"

// Connects each message to the manager that handles it. Messages without a handler of the right
// form go through a lambda.
void addPetReplies()
{
    onReply(&PetManager::parse_ZQCMD_SC_PET_LIST);
    // A single list may hold only some of the pets, so a pet's absence means nothing until the
    // resync is complete. That's why dropMissing isn't part of the list's handler.
    onResynced([] { PetManager::Instance()->dropMissing(); });
    onReply(&PetManager::parse_ZQCMD_CSC_PET_CALL);
    onReply(&PetManager::parse_ZQCMD_CSC_PET_INFO);
    onReply(&PetManager::parse_ZQCMD_CSC_PET_JINJIE);
    onReply(&PetManager::parse_ZQCMD_CSC_PET_REBORN);
    onReply(&PetManager::parse_ZQCMD_CSC_PET_SET_STATE);
    onReply(&PetManager::parse_ZQCMD_CSC_PET_REBORN_QUERY);
    onReply(&PetManager::parse_ZQCMD_CSC_PET_LEVELUP);

    onReply(&SkillManager::parseSkillData);
    onResynced([] { SkillManager::Instance()->dropMissing(); });
    // Both messages have `result` and `value`, so one generic lambda serves them, and upgrades of
    // pet skills also end up in SkillManager.
    auto upgraded = [](auto& reply) {
        SkillManager::Instance()->setSkillUpgradeResult({ reply.result, int(reply.value) });
    };
    onMessage<CProto::ZQCMD_SC_RET_SKILL_LEVELUPSC>(upgraded);
    onMessage<CProto::ZQCMD_SC_RET_PET_SKILL_LEVELUPSC>(upgraded);

    onReply(&DrawCardManager::drawResult);
    onAnswersLost([] { DrawCardManager::Instance()->freeDrawMade(); });
    onReply(&DrawCardManager::draw10Result);
    onReply(&DrawCardManager::parseGodInfo);
    onReply(&DrawCardManager::parseGodReward);
}

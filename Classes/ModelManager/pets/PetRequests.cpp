// Requests about pets, skills and cards. Entries that don't fit in a request are left out.

#include "ModelManager/pets/PetRequests.h"

#include "engine/base/log.h"
#include "ModelManager/cards/DrawCardManager.h"
#include "ModelManager/pets/PetFeeding.h"
#include "ModelManager/skills/SkillManager.h"
#include "network/commands/Request.h"
#include "network/protocol/CardDrawMessages.h"
#include "network/protocol/CardGalleryMessages.h"
#include "network/protocol/PetMessages.h"
#include "network/protocol/SkillMessages.h"

using namespace CProto;

namespace {

// Empty slots are sent as zeros.
void putSouls(auto& souls, std::span<const _stPetUpSrc> slots)
{
    for (auto& slot : slots)
        souls.push_back({ uint32_t(slot.petId), uint32_t(slot.count) });
}

// The type of `index` is taken from the message's own entry, so one function serves arrays with
// different entries. Without the casts, the braces would reject a narrowing conversion.
template <class Cost, size_t N>
void putMaterials(Array<Cost, N>& costs)
{
    for (auto& material : SkillManager::Instance()->getMaterialList_select())
        costs.push_back({ uint8_t(material.kind), decltype(Cost::index)(material.id.index) });
}

// Single and tenfold common draws share a lottery, as do both draws for gods. An unknown type is
// logged and falls back to 0, the common lottery.
uint16_t lotteryOf(int type)
{
    switch (type) {
    case kDrawCommon:
    case kDrawTenCommon: return 0;
    case kDrawRare: return 1;
    case kDrawEpic: return 2;
    case kDrawGodFree:
    case kDrawGodGold: return 3;
    default: engine::log("lottry type error: %d", type); return 0;
    }
}

}

#include "network/commands/defined.def"

#include "ModelManager/pets/PetRequests.def"

void DataPacketFactory::SendSkillUpradeData(int skill, int general)
{
    pay<ZQCMD_CS_ASK_SKILL_LEVELUPCS>([&](auto& body) {
        body.general_id = general;
        body.skill = skill;
        // Reads the materials that are selected in SkillManager at this moment, so the selection
        // mustn't be cleared before this call.
        putMaterials(body.materials);
        // Logs the filled body and not the selection, so materials that didn't fit are missing
        // from the log too.
        for (int position = 0; auto& [kind, index] : body.materials)
            engine::log("skill_upgrade_list[%d : type = %d, index = %d]", position++, int(kind), index);
    });
}

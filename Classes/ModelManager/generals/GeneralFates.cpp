// The part of GeneralManager about fates and practice.

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "Model/equip.pb.h"
#include "Model/inventory.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralRecordLists.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/Power.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/InventoryManager.h"

#include <optional>

namespace {

// Returns links to the generals, equipment or skills that a fate needs. Ids that the tables don't have are skipped.
template <class Find>
std::string linkPartners(const google::protobuf::RepeatedField<int32_t>& ids, STR_CONST link, Find find)
{
    std::string text;
    for (int i = 0; i < ids.size(); ++i)
        if (auto* partner = find(ids[i]))
            text += (i > 0 ? "<S>, </S>" : "") + StringManager::Format(link, partner->name(), ids[i]);
    return text;
}

// Returns nullopt for a relation type outside FateRelation, and getFateDescStr then gives an empty
// string. A fate whose partners are all unknown still gives the sentence, only without links in
// it.
std::optional<std::string> describePartners(const general::fixfateinfo& fate)
{
    auto general = [](int id) { return GeneralManager::Instance()->getGeneralInfoByID(id); };
    auto equipment = [](int id) { return EquipManager::Instance()->getEquipInfo(id); };
    auto skill = [](int id) { return SkillManager::Instance()->getSkillInfoById(id); };
    auto with = [](const std::string& partners) { return StringManager::Format(kTextFateWith, partners); };
    switch (fate.relation_type()) {
    case kFateOfGenerals: return with(linkPartners(fate.fate_general(), kTextLinkToGeneral, general));
    case kFateOfEquipment: return with(linkPartners(fate.fate_equip(), kTextLinkToEquipment, equipment));
    case kFateOfSkills: return with(linkPartners(fate.fate_skill(), kTextLinkToSkill, skill));
    default: return std::nullopt;
    }
}

// The values by which two pieces of equipment are compared.
struct PieceRank {
    // The order of the fields decides the comparison: quality comes first, subQuality counts only
    // between equal qualities, and strengthened only if both are equal. So { 4, 0, 0 } ranks above
    // { 3, 9, 50 }.
    int64_t quality = 0, subQuality = 0;
    uint32_t strengthened = 0;

    auto operator<=>(const PieceRank&) const = default;
};

PieceRank rankOf(const inventory::inventoryitem& piece)
{
    auto* info = EquipManager::Instance()->getEquipInfo(piece.itemid());
    return { info ? info->quality() : 0, info ? info->quality2() : 0, uint32_t(piece.equipsolidlevel()) };
}

// Returns the equipment of this type that the general's fates need, in the order of the fates.
std::vector<const equip::equipinfo*> fateEquipment(int generalId, int type)
{
    auto* generals = GeneralManager::Instance();
    auto* info = generals->getGeneralInfoByID(generalId);
    if (!info)
        return {};
    std::vector<const equip::equipinfo*> wanted;
    // The ids in the general's row are positions in the table of fates. Equipment that two fates
    // need is listed twice.
    for (int position : info->fixfateid()) {
        auto* fate = generals->getFateInfoByID(position);
        if (!fate || fate->relation_type() != kFateOfEquipment)
            continue;
        for (int id : fate->fate_equip())
            if (auto* equipment = EquipManager::Instance()->getEquipInfo(id);
                equipment && int(equipment->type()) == type)
                wanted.push_back(equipment);
    }
    return wanted;
}

const inventory::inventoryitem* bestSparePiece(const equip::equipinfo& equipment)
{
    return InventoryManager::Instance()->getEquipDynamicDataById_isNotOn_theBestQuality(int(equipment.id()));
}

}

const general::fixfateinfo* GeneralManager::getFateInfoByID(int position) const
{
    return atIndex(m_records->table.generalfixfates(), position);
}

const general::additionfateinfo* GeneralManager::getAdditionFateByTypeAndQuality(int type, int quality) const
{
    return firstWhere(m_records->table.generaladditionfates(),
        [=](auto& fate) { return int(fate.relation_type()) == type && int(fate.quality()) == quality; });
}

bool GeneralManager::isFixFateOpen(int generalId, int n) const
{
    auto* own = getGeneralDataByID(generalId);
    // copyFates has stored one flag for each bit that the server sent, open or not, so `n` can be
    // used as the index directly. A general that the player doesn't own has no open fates.
    auto* flag = own ? atIndex(own->fix_fate(), n) : nullptr;
    return flag && *flag != 0;
}

std::string GeneralManager::getFateDescStr(int position) const
{
    auto* fate = getFateInfoByID(position);
    auto partners = fate ? describePartners(*fate) : std::nullopt;
    // The attribute is checked before it is used as an index into kAttributeNames below. A fate
    // with an attribute id of kBaseAttributes or higher gets no description at all, not even its
    // partners.
    if (!partners || fate->attr_id() >= kBaseAttributes)
        return {};
    auto& attribute = StringManager::GetString(kAttributeNames[fate->attr_id()]);
    return *partners + "<S>, " + StringManager::Format(kTextFateGain, attribute, fate->attr_value()) + "</S>";
}

int GeneralManager::getBestFateEquipGridIdIsNotOn(int generalId, int equipType) const
{
    // The search starts from a rank of zeros and takes only higher ones. So of two equal spare
    // pieces the one for the earlier fate wins, and a piece that ranks zero in all three values
    // isn't chosen.
    PieceRank best;
    int grid = -1;
    for (auto* equipment : fateEquipment(generalId, equipType)) {
        if (auto* spare = bestSparePiece(*equipment); spare && rankOf(*spare) > best) {
            best = rankOf(*spare);
            grid = spare->gridid();
        }
    }
    return grid;
}

bool GeneralManager::isEquipAlreadyBestFateEquip(int generalId, int gridId, int equipType) const
{
    auto* piece = gridId >= 0 ? InventoryManager::Instance()->getEquipDynamicDataByGridId(gridId) : nullptr;
    if (!piece)
        return false;
    const auto own = rankOf(*piece);
    auto best = own;
    // Stays -1 if no fate needs this piece and no spare one outranks it. As `gridId` isn't
    // negative here, the result is then false.
    int chosen = -1;
    for (auto* equipment : fateEquipment(generalId, equipType)) {
        if (equipment->quality() < best.quality)
            continue;
        auto* spare = bestSparePiece(*equipment);
        bool sameKind = int(equipment->id()) == int(piece->itemid());
        // A tie goes to the piece itself: with own { 4, 1, 10 } and a spare { 4, 1, 10 } of the
        // same kind, `chosen` becomes gridId, because an equal piece is no reason to swap.
        if (sameKind && (!spare || own >= rankOf(*spare))) {
            best = own;
            chosen = gridId;
        } else if (spare && rankOf(*spare) > best) {
            best = rankOf(*spare);
            chosen = spare->gridid();
        }
    }
    return chosen == gridId;
}

bool GeneralManager::canGeneralPractise(int generalId) const
{
    auto* info = getGeneralInfoByID(generalId);
    auto* own = getGeneralDataByID(generalId);
    auto* ladder = info && own ? getPractiseInfo(info->practice_data_id()) : nullptr;
    if (!ladder)
        return false;
    // The entry at the current level holds the cost of reaching the next one, and the next level
    // needs an entry too. With 6 entries, level 4 can advance at the cost in entry 4, but level 5
    // is the last.
    int next = own->practice_level() + 1;
    auto* step = atIndex(ladder->practice_level(), own->practice_level());
    if (!step || next >= ladder->practice_level_size() || next > GlobalManager::Instance()->getPractiseLimitLv())
        return false;
    // No entry means no souls, since takeSouls removes entries without any. A step with a negative
    // soul_num can't be taken, whatever the player has.
    auto* souls = getSoulDataByIndex(generalId);
    return InventoryManager::Instance()->getItemTotalOverlap(step->item_id()) >= step->item_num()
        && step->soul_num() >= 0 && (souls ? souls->count() : 0) >= step->soul_num();
}

bool GeneralManager::isBattlePractise(int generalId) const
{
    constexpr int kLastCommonClass = 2, kLastYoungLevel = 80;
    auto* info = getGeneralInfoByID(generalId);
    auto* own = getGeneralDataByID(generalId);
    if (!info || !own || info->class_() <= kLastCommonClass)
        return false;
    // Generals of class 3 or higher count at any level if the first test is true for them. If only
    // the second test is, they count from level 81 on.
    auto* formation = BattleArrayManager::Instance();
    return formation->isGeneralOnBattle(generalId)
        || (own->level() > kLastYoungLevel && formation->isAnyGeneralsYuanhu(generalId) != -1);
}

bool GeneralManager::canBattleGeneralPractise(int generalId) const
{
    return isBattlePractise(generalId) && canGeneralPractise(generalId);
}

/*
 * Turns equipment data into short texts: the attribute that a piece improves, its gain, its grade
 * and the general who uses it. EquipValue asks the EquipManager for the value once, in the
 * constructor, and its texts depend on isKnown. wearerText and skillUserText share usedIn, which
 * finds the general through the backup formation.
 */
#include "GameUI/common/EquipValue.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "engine/base/format.h"
#include "Model/battleArray.pb.h"
#include "Model/equip.pb.h"
#include "Model/general.pb.h"
#include "Model/inventory.pb.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/things/EquipManager.h"

using engine::format;

namespace {

constexpr int kNamedAttributes = 5;

std::string usedIn(int column, bool byAssist)
{
    auto* place = BattleArrayManager::Instance()->getBackupBattleGeneral(column);
    if (!place)
        return {};
    // A column holds the indexes of two generals, and byAssist picks the assisting one.
    auto* user =
        GeneralManager::Instance()->getGeneralInfoByID(byAssist ? place->assistindex() : place->generalindex());
    return user ? StringManager::GetString(kTextUsedBy) + user->name() : "";
}

}

EquipValue::EquipValue(const equip::equipinfo& kind, int solidLevel, int grade)
    : m_attribute(int(kind.attrid()))
    , m_value(EquipManager::Instance()->getAttrValue(kind, solidLevel, grade))
{
}

bool EquipValue::isKnown() const
{
    return m_attribute >= 0 && m_attribute < kNamedAttributes;
}

std::string EquipValue::attribute() const
{
    // The text ids of the names are consecutive, so attribute 2 takes the third name.
    return isKnown() ? StringManager::GetString(kTextFirstAttribute + m_attribute) : "";
}

std::string EquipValue::gain() const
{
    return isKnown() ? format("+%d", m_value) : "";
}

std::string EquipValue::line() const
{
    return isKnown() ? attribute() + " " + gain() : "";
}

std::string gradeText(int grade)
{
    return format("%d%s", grade, StringManager::GetString(kTextGrade));
}

std::string wearerText(const inventory::inventoryitem& piece)
{
    auto& worn = piece.onoffdata();
    return worn.ison() ? usedIn(int(worn.battleindex()), worn.assistflag()) : "";
}

std::string skillUserText(int column)
{
    return usedIn(column, false);
}

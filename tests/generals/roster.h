/*
 * Turns short records into messages of the server and can hand them straight to the managers'
 * parsers, without the network. generalList and formationOf only build a message, so a test can
 * still change it before serving it; giveGenerals and giveFormation build and parse in one step.
 */
#pragma once

#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "network/protocol/GeneralMessages.h"

#include <map>
#include <vector>

// Tests use these functions and records to simulate the server's messages about the player's generals and formation.

struct OwnGeneral {
    int id = 0, level = 1;
    CProto::Array<uint32_t, 5> attributes = {};
    int practice = 0;

    // Lets a record stand wherever the message type is wanted, as in push_back below. One id
    // serves as both container index and general id, and the base attributes equal the current
    // ones.
    operator CProto::stGeneralData() const
    {
        CProto::stGeneralData general;
        general.container_index = general.general_id = int16_t(id);
        general.level = int16_t(level);
        general.practice_level = int8_t(practice);
        general.attributes = general.base_attributes = attributes;
        return general;
    }
};

inline CProto::ZQCMD_SC_USERGENERAL_FULLDATASC generalList(
    const std::vector<OwnGeneral>& generals, const std::map<int, int>& souls = {})
{
    CProto::ZQCMD_SC_USERGENERAL_FULLDATASC list;
    for (auto& general : generals)
        list.generals.push_back(general);
    // A soul's position in the list is its general's id, so gaps are filled with 0: counts for 1
    // and 4 make a list of five. An empty map has no last key to read, hence the check.
    for (int id = 0; !souls.empty() && id <= souls.rbegin()->first; ++id)
        list.souls.push_back(souls.contains(id) ? souls.at(id) : 0);
    return list;
}

inline void giveGenerals(const std::vector<OwnGeneral>& generals, const std::map<int, int>& souls = {})
{
    GeneralManager::Instance()->parseGeneralList(generalList(generals, souls));
}

struct OwnColumn {
    int16_t general = -1, assist = -1, skill = -1;
    CProto::Array<CProto::stBattleArrayEquip, 4> worn = {}, assistWorn = {};
};

inline CProto::ZQCMD_SC_USERGENERAL_BATTLEARRAYSC formationOf(std::vector<OwnColumn> columns, int map = 0)
{
    CProto::ZQCMD_SC_USERGENERAL_BATTLEARRAYSC message;
    // A formation has a fixed number of columns: missing ones are added with -1 in their places,
    // surplus ones are cut off.
    columns.resize(kFormationColumns);
    for (auto& [general, assist, skill, worn, assistWorn] : columns)
        message.formation.grids.push_back({ general, assist, skill, worn, assistWorn });
    message.map = int8_t(map);
    return message;
}

inline void giveFormation(const std::vector<OwnColumn>& columns, int map = 0)
{
    BattleArrayManager::Instance()->parseBattleGeneralsData(formationOf(columns, map));
}

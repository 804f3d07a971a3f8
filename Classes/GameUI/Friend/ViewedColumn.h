#pragma once

#include "ModelManager/Lookup.h"
#include "ModelManager/people/FriendManager.h"

// Returns a copy of one column of the formation that the player is viewing. It's a copy because the next reply replaces
// the manager's data.
inline std::optional<CProto::stBattleArrayGeneralBasic> viewedColumn(int column)
{
    auto* formation = FriendManager::Instance()->getPlayerBuzhenInfo();
    auto* found = formation ? atIndex(formation->slots, column) : nullptr;
    return found ? std::optional(*found) : std::nullopt;
}

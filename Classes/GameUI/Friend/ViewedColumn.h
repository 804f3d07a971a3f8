#pragma once

#include "ModelManager/Lookup.h"
#include "ModelManager/people/FriendManager.h"

// A column of the formation at which the player looks, as a copy: the next answer replaces the manager's.
inline std::optional<CProto::stBattleArrayGeneralBasic> viewedColumn(int column)
{
    auto* formation = FriendManager::Instance()->getPlayerBuzhenInfo();
    auto* found = formation ? atIndex(formation->slots, column) : nullptr;
    return found ? std::optional(*found) : std::nullopt;
}

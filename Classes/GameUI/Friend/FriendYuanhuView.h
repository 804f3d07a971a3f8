#pragma once

#include "Framework/Screen.h"

namespace CProto {
struct stBattleArrayGeneralBasic;
}

// The assist in one column of another player's formation, which can't be changed.
// BattleArrayManager::getCurrentChangeManColumIndex() says which column.
class FriendYuanhuView : public Screen {
public:
    bool init() override;

private:
    void updateYuanhuEquip(const CProto::stBattleArrayGeneralBasic& column);
    void updateYuanhuSkill(int generalId);
};

#pragma once

#include "Framework/Screen.h"

namespace CProto {
struct stBattleArrayGeneralBasic;
}

// An assist of another player's formation, only to look at: that of the BattleArrayManager's column being changed.
class FriendYuanhuView : public Screen {
public:
    bool init() override;

private:
    void updateYuanhuEquip(const CProto::stBattleArrayGeneralBasic& column);
    void updateYuanhuSkill(int generalId);
};

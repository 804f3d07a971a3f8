#pragma once

#include "Framework/Screen.h"

namespace CProto {
struct stBattleArrayGeneralBasic;
}

// The assist in one column of another player's formation, only to look at. The column is the one that the
// BattleArrayManager holds as being changed.
class FriendYuanhuView : public Screen {
public:
    bool init() override;

private:
    void updateYuanhuEquip(const CProto::stBattleArrayGeneralBasic& column);
    void updateYuanhuSkill(int generalId);
};

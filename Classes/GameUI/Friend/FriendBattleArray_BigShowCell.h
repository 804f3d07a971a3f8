#pragma once

#include "Framework/SceneOwner.h"
#include "network/protocol/PlayerSummaryMessages.h"

// A page of another player's formation. It shows the general of one column with equipment, skills and assist. A tap on
// any of these opens its details.
class FriendBattleArray_BigShowCell : public SceneOwner<engine::TableCell> {
public:
    bool init() override;
    void initData(int column);

private:
    bool isTaken() const { return m_shown.general_id >= 0; }
    // Skill ids of the general, negative if there's no skill.
    int ownSkill() const;
    int secondSkill() const { return isTaken() ? m_shown.second_skill : -1; }

    void updateGeneralAtt();
    void updateGeneralYuanhu();

    void onClickUpGeneral();
    void onClickUpYuanhuRen();
    void handleClickEquip(int slot);

    int m_column = 0;
    CProto::stBattleArrayGeneralBasic m_shown { .general_id = -1, .assist_id = -1 };
};

#pragma once

#include "Framework/SceneOwner.h"
#include "ModelManager/campaign/RankManager.h"

// One of the four lists that RankingScene fills by itself. RankingHooks provides the lists of the arena and the
// leagues.
struct RankingChoice {
    CProto::RankScope scope;
    CProto::RankKind kind; // `combat` for strength, `pve` for the campaign

    bool isCampaign() const { return kind == CProto::RankKind::pve; }
    RANK_TYPE type() const;
    RankManager::Entries entries() const; // the best players, no more than RankManager::getListExpectNum()
    STR_CONST valueName() const;
};

// A player on the ranking board. A tap on the portrait opens the player's details. The player's own row has a button to
// share the rank.
class RankingCell : public SceneCell {
public:
    bool init() override { return loadScene("publish/Common/UI/liebiao_ph_list.ccbi"); }

    void setCellData(RankingChoice list, int position); // position 0 is the best

private:
    void showPlace(int place);
    void showPlayer(const CProto::RankInfo& entry);
};

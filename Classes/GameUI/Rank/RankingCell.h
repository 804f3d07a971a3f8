#pragma once

#include "Framework/SceneOwner.h"
#include "ModelManager/campaign/RankManager.h"

// One of the four lists that the ranking board draws itself.
struct RankingChoice {
    CProto::RankScope scope;
    CProto::RankKind kind; // combat or pve

    bool isCampaign() const { return kind == CProto::RankKind::pve; }
    RANK_TYPE type() const;
    RankManager::Entries entries() const; // those that are shown
    STR_CONST valueName() const;
};

// A player on the ranking board. The head leads to their details; the player's own row offers to share the place.
class RankingCell : public SceneCell {
public:
    bool init() override { return loadScene("publish/Common/UI/liebiao_ph_list.ccbi"); }

    void setCellData(RankingChoice list, int position); // from 0, the best

private:
    void showPlace(int place);
    void showPlayer(const CProto::RankInfo& entry);
};

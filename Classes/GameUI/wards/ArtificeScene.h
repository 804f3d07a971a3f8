#pragma once

#include "Framework/Screen.h"
#include "GameUI/wards/MeltingChoice.h"
#include "ModelManager/ReplyViews.h"

// Melting. The player turns souls, on the left, and spare generals, on the right, into yuanqi and crystal. Yuanqi
// improves the wards, and crystal is spent in the mystic shop. Before anything precious is melted, the player has to
// confirm it.
class ArtificeScene : public Screen, public ResultView {
public:
    bool init() override;
    void refresh() override;
    void updateResult(int result) override;
    void onEnter() override;

private:
    std::vector<MeltingChoice::Entry>& entries(bool souls) { return souls ? m_choice.souls : m_choice.generals; }
    void fill(SceneCell& cell, bool souls, int row);
    void onArtificeBtn(bool souls, int id);
    void choose(bool souls, int id, bool chosen);
    void reloadUserAddData();

    void onUpgrade();
    static void handleUpgrade(const std::vector<CProto::stArtifice>& given);
    void onShop();

    MeltingChoice m_choice;
};

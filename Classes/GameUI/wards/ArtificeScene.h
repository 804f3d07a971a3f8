#pragma once

#include "Framework/Screen.h"
#include "GameUI/wards/MeltingChoice.h"
#include "ModelManager/ReplyViews.h"

// Melting: souls at the left and spare generals at the right become yuanqi for the wards and crystal for the mystic
// shop. It asks before it melts anything precious.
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

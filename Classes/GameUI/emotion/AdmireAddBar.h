#pragma once

#include "Framework/Screen.h"

#include <optional>

class EmotionGeneralPanel;

// The affection of all generals together, and how far it is to the next level of bonuses. A tap lists those.
class AdmireAddBar : public SceneOwner<engine::Node> {
public:
    using Node::init;
    bool init(EmotionGeneralPanel* panel); // while the panel is open, the bar takes no taps

private:
    void updateView();
    void onClickLoading();

    engine::WeakRef<EmotionGeneralPanel> m_panel;
    std::optional<int> m_percent; // as last shown
};

// The bonuses of the level that is reached, beside those of the next.
class AdmireAddDlg : public Screen {
public:
    bool init() override;
    void refresh() override;
};

// What the world map and each place have in common, in their "pos_panel" and "pos_loading".
EmotionGeneralPanel* addPanelAndAdmireBar(Screen& screen);

#pragma once

#include "Framework/Screen.h"

#include <optional>

class EmotionGeneralPanel;

// Shows the affection of all generals together, and the progress towards the next level of bonuses. A tap lists the
// bonuses.
class AdmireAddBar : public SceneOwner<engine::Node> {
public:
    using Node::init;
    bool init(EmotionGeneralPanel* panel); // the bar ignores taps while the panel is open

private:
    void updateView();
    void onClickLoading();

    engine::WeakRef<EmotionGeneralPanel> m_panel;
    std::optional<int> m_percent; // the percentage that was shown last
};

// A popup that compares the bonuses at the player's affection level with those at the next level.
class AdmireAddDlg : public Screen {
public:
    bool init() override;
    void refresh() override;
};

// Adds a panel to the screen's "pos_panel" and an affection bar to its "pos_loading". The world map and each of its
// places have both.
EmotionGeneralPanel* addPanelAndAdmireBar(Screen& screen);

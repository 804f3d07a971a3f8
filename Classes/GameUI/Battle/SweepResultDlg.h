#pragma once

#include "Framework/Screen.h"

// The results of fights that weren't shown: a sweep of a stage, several robberies in a row, or skipped floors of the
// tower.
class SweepResultDlg : public Screen {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    void showTitle();
    void updateScroll();
    ZQCCBNode& addBlock(const std::string& file);
    void addRobbery();
    void addGains();
    void addGenerals();
    void addDrops();

    void updateData();
    void showUpIcon();

    // The result's blocks extend down from this node's origin, one below the other.
    engine::Node* m_content = nullptr;
    float m_height = 0;
    ZQCCBNode* m_gains = nullptr;
};

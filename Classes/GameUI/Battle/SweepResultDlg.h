#pragma once

#include "Framework/Screen.h"

// The results of fights that weren't shown: a sweep, a row of robberies, or floors of the tower that were skipped.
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

    // Blocks hang below its origin, each under the one before.
    engine::Node* m_content = nullptr;
    float m_height = 0;
    ZQCCBNode* m_gains = nullptr;
};

#pragma once

#include "GameUI/common/Hub.h"

// Shows an icon for each running activity, and the panel of the selected one.
class ActivityMainScene : public Hub {
public:
    bool init() override;
    void onEnter() override;
    void refresh() override { refreshIcons(); }
    void showExitTipDialog() override;

private:
    int iconCount() const override;
    const Entry* entryAt(int index) const override;
    int chosen() const override;
    void choose(int index) override;
    HubBadge badgeOf(const Entry& entry) const override;
    void showPanel(const Entry& entry) override;
    void showCover(const Entry& entry) override;
};

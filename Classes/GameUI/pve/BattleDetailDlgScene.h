#pragma once

#include "Extensions/ZQLabelTimer.h"
#include "Framework/Screen.h"

struct ZQStageInfo;
namespace stage {
class awardinfo;
class stageinfo;
}

// The campaign's current stage before the player commits to it: its enemies, its cost and its rewards. From here it's
// fought or swept; the server decides whether the player can afford that.
class BattleDetailDlgScene : public Screen, public ILabelTimerListener {
public:
    bool init() override;
    void refresh() override;
    void onEnter() override;
    engine::Point getTickerPosition() const override;
    void onTimeOver(int) override;

private:
    void showStage(const stage::stageinfo& row, bool finished);
    void showSweep(const ZQStageInfo& stage, bool mayCool);
    void showAwards(const stage::awardinfo& award, const ZQStageInfo& stage, bool finished);

    void onFight();
    void onSearch();
    void onCompare();

    std::string m_firstAwardsCaption; // the text that the scene file has
};

#pragma once

#include "Extensions/ZQLabelTimer.h"
#include "Framework/Screen.h"

struct ZQStageInfo;
namespace stage {
class awardinfo;
class stageinfo;
}

// Shows a stage of the campaign before the player starts it: its enemies, its cost and its rewards. From here the
// player can fight or sweep the stage. The server refuses a fight or a sweep that the player can't afford.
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

    std::string m_firstAwardsCaption; // the caption's text in the scene file, which is about a stage's first awards
};

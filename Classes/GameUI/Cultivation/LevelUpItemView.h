#pragma once

#include "GameUI/common/CCBCommonView.h"
#include "ModelManager/generals/YuanManager.h"

// Raises a general's level with the three experience items. The player uses one or ten at a time. A button leads to the
// screen for teaching.
class LevelUpItemView : public CCBCommonView, public LevelUpItemListener {
public:
    bool init() override;
    void refresh() override;
    void showCCBResult(bool show, int gained, int levels) override;

private:
    void onClickExpItem();
};

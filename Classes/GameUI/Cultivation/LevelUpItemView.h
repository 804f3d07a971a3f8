#pragma once

#include "GameUI/common/CCBCommonView.h"
#include "ModelManager/generals/YuanManager.h"

// Gives a general the three items of experience, one or ten at a time, and leads to teaching.
class LevelUpItemView : public CCBCommonView, public LevelUpItemListener {
public:
    bool init() override;
    void refresh() override;
    void showCCBResult(bool show, int gained, int levels) override;

private:
    void onClickExpItem();
};

#pragma once

#include "Framework/Screen.h"

namespace stage {
class awardinfo;
}

// Shows what a chest on a map or a floor of the tower contains. The PveManager says which chest, and forgets it when
// this popup closes.
class AwardTipScene : public Screen {
public:
    bool init() override;
    void refresh() override;
    void onEnter() override;
    void onExit() override;

private:
    void keepGuideAway();
    void showAward(const stage::awardinfo& award);
    void put(engine::Node* part, engine::Point position);
};

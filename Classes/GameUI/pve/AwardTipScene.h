#pragma once

#include "Framework/Screen.h"

namespace stage {
class awardinfo;
}

// What a map's chest or a floor of the tower holds. The PveManager says whose award it is, and forgets that when this
// closes.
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

#pragma once

#include "Framework/Screen.h"

namespace stage {
class awardinfo;
}

// Shows what the chest of a campaign map or of a tower floor contains. The PveManager knows which chest was selected,
// and forgets it when this popup closes.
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

#pragma once

#include "Framework/Screen.h"
#include "ModelManager/ReplyViews.h"

#include <vector>

// The wards that are open at the player's level. Each ward raises one attribute. The player improves wards with yuanqi
// and silver. The server refuses an improvement that isn't possible.
class WardsScene : public Screen, public ResultView {
public:
    bool init() override;
    void refresh() override;
    void updateResult(int result) override;
    void onEnter() override;

private:
    std::vector<int> m_wards; // ids, from top to bottom
};

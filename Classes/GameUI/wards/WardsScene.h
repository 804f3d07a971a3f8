#pragma once

#include "Framework/Screen.h"
#include "ModelManager/ReplyViews.h"

#include <vector>

// The wards that the player's level has opened. Each raises one attribute, and is itself raised with yuanqi and silver;
// the server decides whether that's possible.
class WardsScene : public Screen, public ResultView {
public:
    bool init() override;
    void refresh() override;
    void updateResult(int result) override;
    void onEnter() override;

private:
    std::vector<int> m_wards; // ids, from the top
};

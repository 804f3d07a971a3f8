#pragma once

#include "Framework/Screen.h"

namespace reward {
class reward_activity_list;
class reward_item;
}

// The current bonus for recharging: the running activity with the gold bought so far, or the open test's reward, which
// is claimed here. Without either it doesn't open. Which of them it shows is fixed when it opens.
class ChargeNoticeView : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    void showActivity(const reward::reward_activity_list& texts);
    void showOpenTest(const reward::reward_activity_list& texts);
    void showReward(int slot, const reward::reward_item* reward); // from 1
    float write(const std::string& holder, const std::string& markup); // returns the height
    void onCharge();

    bool m_isOpenTest = false;
    bool m_hasGoldBonus = false; // in the first slot
};

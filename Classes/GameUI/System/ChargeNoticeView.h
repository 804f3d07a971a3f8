#pragma once

#include "Framework/Screen.h"

namespace reward {
class reward_activity_list;
class reward_item;
}

// The current bonus for buying gold. It's either a running activity, with the amount that the player has bought so far,
// or the reward of the open test, which can be claimed here. Without either, the popup doesn't open. It doesn't switch
// between the two while it's open.
class ChargeNoticeView : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    void showActivity(const reward::reward_activity_list& texts);
    void showOpenTest(const reward::reward_activity_list& texts);
    void showReward(int slot, const reward::reward_item* reward); // the first slot is 1
    float write(const std::string& holder, const std::string& markup); // returns the height of the text
    void onCharge();

    bool m_isOpenTest = false;
    bool m_hasGoldBonus = false; // the first slot shows gold
};

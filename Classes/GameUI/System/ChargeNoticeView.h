#pragma once

#include "Framework/Screen.h"

namespace reward {
class reward_activity_list;
class reward_item;
}

// Shows a bonus for buying gold, and how much gold the player has bought towards it. During the game's public test, it
// shows that test's reward instead, which can be claimed here. If there's neither a bonus nor a test, the popup doesn't
// open. If the test begins or ends while the popup is open, the popup's content stays the same.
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

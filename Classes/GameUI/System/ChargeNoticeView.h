#pragma once

#include "Framework/Screen.h"

namespace reward {
class reward_activity_list;
class reward_item;
}

// Shows a bonus for buying gold, and how much gold the player has bought towards it. During the game's public test, it
// shows that test's reward instead, which can be claimed here. If neither is running, the popup doesn't open. It
// doesn't switch between the two while it's open.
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

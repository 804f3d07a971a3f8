#pragma once

#include "Framework/Screen.h"

// The publisher's two memberships: their advantages in the game, their gift boxes, and buttons to buy them.
class OZHuiyuanDetailView : public Screen {
public:
    bool init() override;

private:
    void showOffers();
    void offer(const std::string& name, bool isHeld, STR_CONST membership, const std::function<void()>& request);
    void showPrivileges();
    void showGiftBoxes(std::initializer_list<int> itemIds, int firstHolder);
};

#pragma once

#include "engine/base/object.h"
#include "ModelManager/ModelBaseManager.h"

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace CProto {
enum class USER_REWARD_TYPE : uint16_t;
struct RewardBits;
struct ZQCMD_GET_REWARDSC;
struct ZQCMD_REWARD_SYNCSC;
}
namespace reward {
class reward_activity_list;
class reward_item_list;
class rewardlist;
}

// What an entry of an award list or of a gift bag gives.
enum RewardKind {
    kRewardNothing = 0,
    kRewardGeneral = 1,
    kRewardSoul = 2,
    kRewardItem = 3,
    kRewardEquipment = 4,
    kRewardSkill = 5,
    kRewardBox = 6,
    kRewardGift = 7,
    kRewardSilver = 8,
    kRewardGold = 9,
    kRewardPet = 17,
    kRewardPetSoul = 18,
};

struct ZQRewardData {
    int id = 0;
    int kind = kRewardNothing;
    int count = 0;
    int vipLevel = 0, vipMultiplier = 0; // from that VIP level on, the reward is multiplied
};

// One row of a menu of rewards.
struct ZQRewardItemInfo {
    enum State { kNotEarned, kClaimable, kClaimed };

    CProto::USER_REWARD_TYPE type {};
    int index = 0; // the level or the day that the reward is for
    int levelMax = 0, levelMin = 0; // only players between these levels see the row
    std::vector<ZQRewardData> rewards = {};
    State state = kNotEarned;

    bool isShown() const;
};

class GiftDelegate : public engine::Delegate {
public:
    virtual void onFetchResult(int result) = 0; // 1: claimed
};

// Rewards for levels, logins and recharges. The server sends which are earned and claimed; the table describes them.
class GiftManager : public ModelBaseManager {
public:
    using Type = CProto::USER_REWARD_TYPE;
    struct Texts {
        std::string title, first, second;
    };

    static GiftManager* Instance();

    void parseRewardData_dynamic(const CProto::ZQCMD_REWARD_SYNCSC& message);

    // The menus that the server offers, in their order on the screen
    int getCommonGiftTypeCount() const;
    Type getCommonGiftMenuTypeByIndex(int index) const; // out of range: the menu of login rewards
    bool isCommonGiftSubMenuShown(Type type) const;
    bool isCommonGiftBtnShown() const { return getCommonGiftTypeCount() > 0; }
    std::optional<std::string> getGiftMenuTitle(Type type) const;
    static std::string getGiftMenuIconFullPath(Type type); // a frame's name; empty for types without a menu
    Type getCurrentMenuType() const { return m.currentMenu; } // `none` if the server no longer offers it
    void setCurrentMenuType(Type type) { m.currentMenu = type; }

    // The contents of the menus, offered or not
    std::vector<ZQRewardItemInfo> getShownRows(Type type) const; // for the player's level
    Texts getTexts(Type type) const;
    bool isHasCommonGift_subMenu(Type type) const; // the menu has something to claim
    bool isHasCommonGift_main() const;

    // Claiming. One screen gets the result. It registers whenever it comes to the front, and unregisters when it
    // closes.
    void requestFetch(Type type, int index);
    void parseFetchData_dynamic(const CProto::ZQCMD_GET_REWARDSC& reply);
    void setGiftDelegate(GiftDelegate* delegate) { m.delegate = delegate; }
    void clearGiftDelegate(GiftDelegate* delegate); // unless another one has taken its place

    // Recharges
    enum OpenTestState { kNoOpenTest, kOpenTestNotEarned, kOpenTestClaimable, kOpenTestClaimed };
    Type getCurChargeActivityType() const; // `none` without one
    bool isShowChong() const; // the home screen shows a recharge activity
    uint32_t getChargeTotal() const { return m.chargeTotal; } // the gold bought during the recharge activity
    int getOpenTestState() const { return m.openTest; }
    bool hasRecharged() const { return m.recharged; } // the store sells some gift bags only after a recharge
    int getMonthCardDaysLeft() const { return m.monthCardDays; } // negative: no card
    static constexpr int getMonthCardLength() { return 30; }

    // The table; null: there's none
    const reward::reward_item_list* getRewardItemListByRewardId(int id) const;
    const reward::reward_activity_list* getRewardActivityDecsById(int type) const; // the last row that fits
    const reward::reward_item_list* getGcRewardItemList() const; // the open test's reward

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    struct Menu {
        bool shown = false;
        Texts texts;
        std::vector<ZQRewardItemInfo> rows;
    };

    GiftManager();
    ~GiftManager() override;
    const Menu& menuOf(Type type) const; // an empty one for types without rows
    void rebuild(Type type, const CProto::RewardBits& bits);

    std::unique_ptr<reward::rewardlist> m_table;
    struct Player {
        std::array<Menu, 4> menus; // by type
        Type currentMenu {};
        Type claimedType {}; // of the last claim that was sent
        int claimedIndex = 0;
        engine::WeakRef<GiftDelegate> delegate;
        bool chargeActivity = false, recharged = false;
        uint32_t chargeTotal = 0;
        int openTest = kNoOpenTest;
        int monthCardDays = -1;
    } m;
};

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

// The kinds of rewards in award lists and gift bags.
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
    int vipLevel = 0, vipMultiplier = 0; // from this VIP level on, the reward is multiplied by `vipMultiplier`
};

// A row in a menu of rewards.
struct ZQRewardItemInfo {
    enum State { kNotEarned, kClaimable, kClaimed };

    CProto::USER_REWARD_TYPE type {};
    int index = 0; // the level or the number of days that the reward is for
    int levelMax = 0, levelMin = 0; // only players whose level is in this range see the row
    std::vector<ZQRewardData> rewards = {};
    State state = kNotEarned;

    bool isShown() const;
};

class GiftDelegate : public engine::Delegate {
public:
    virtual void onFetchResult(int result) = 0; // 1 is success
};

// Rewards for levels, logins and buying gold. The server sends which rewards the player has earned and claimed. The
// table describes the rewards.
class GiftManager : public ModelBaseManager {
public:
    using Type = CProto::USER_REWARD_TYPE;
    struct Texts {
        std::string title, first, second;
    };

    static GiftManager* Instance();

    void parseRewardData_dynamic(const CProto::ZQCMD_REWARD_SYNCSC& message);

    // The menus that the server offers, in the order on the screen.
    int getCommonGiftTypeCount() const;
    Type getCommonGiftMenuTypeByIndex(int index) const; // the menu of login rewards if there's no such index
    bool isCommonGiftSubMenuShown(Type type) const;
    bool isCommonGiftBtnShown() const { return getCommonGiftTypeCount() > 0; }
    std::optional<std::string> getGiftMenuTitle(Type type) const;
    static std::string getGiftMenuIconFullPath(Type type); // the name of a sprite frame; empty for types without a menu
    Type getCurrentMenuType() const { return m.currentMenu; } // `none` if the server no longer offers the menu
    void setCurrentMenuType(Type type) { m.currentMenu = type; }

    // The contents of the menus. They're also available for menus that the server doesn't offer.
    std::vector<ZQRewardItemInfo> getShownRows(Type type) const; // the rows for the player's level
    Texts getTexts(Type type) const;
    bool isHasCommonGift_subMenu(Type type) const; // whether the menu has a reward to claim
    bool isHasCommonGift_main() const;

    // Claiming rewards. Only one screen at a time gets the result. A screen registers each time that it comes to the
    // front, and unregisters when it closes.
    void requestFetch(Type type, int index);
    void parseFetchData_dynamic(const CProto::ZQCMD_GET_REWARDSC& reply);
    void setGiftDelegate(GiftDelegate* delegate) { m.delegate = delegate; }
    void clearGiftDelegate(GiftDelegate* delegate); // does nothing if another screen has registered since

    // Rewards for buying gold.
    enum OpenTestState { kNoOpenTest, kOpenTestNotEarned, kOpenTestClaimable, kOpenTestClaimed };
    Type getCurChargeActivityType() const; // `none` if no such activity is running
    bool isShowChong() const; // whether the home screen shows an activity for buying gold
    uint32_t getChargeTotal() const { return m.chargeTotal; } // the gold that the player has bought during the activity
    int getOpenTestState() const { return m.openTest; }
    // Whether the player has ever bought gold. Some gift bags in the store are only for players who have.
    bool hasRecharged() const { return m.recharged; }
    int getMonthCardDaysLeft() const { return m.monthCardDays; } // negative if the player has no card
    static constexpr int getMonthCardLength() { return 30; }

    // Rows of the reward table. Null if there's no such row.
    const reward::reward_item_list* getRewardItemListByRewardId(int id) const;
    const reward::reward_activity_list* getRewardActivityDecsById(int type) const; // the last row of this type
    const reward::reward_item_list* getGcRewardItemList() const; // the reward for buying gold during the public test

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
    const Menu& menuOf(Type type) const; // returns an empty menu for types without rows
    void rebuild(Type type, const CProto::RewardBits& bits);

    std::unique_ptr<reward::rewardlist> m_table;
    struct Player {
        std::array<Menu, 4> menus; // the index is the type
        Type currentMenu {};
        Type claimedType {}; // the type and the index of the last claim that was sent
        int claimedIndex = 0;
        engine::WeakRef<GiftDelegate> delegate;
        bool chargeActivity = false, recharged = false;
        uint32_t chargeTotal = 0;
        int openTest = kNoOpenTest;
        int monthCardDays = -1;
    } m;
};

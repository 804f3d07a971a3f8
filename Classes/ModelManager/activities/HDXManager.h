#pragma once

#include "engine/base/object.h"
#include "ModelManager/ModelBaseManager.h"
#include "network/protocol/DivinationMessages.h"

#include <optional>
#include <vector>

// Implemented by the view that shows the result of a divination.
class DivinationListener : public engine::Delegate {
public:
    virtual void onDivinationResult(bool animate) = 0;
    virtual void hideGuaResult() = 0;
};

// Divination with fortune sticks: how often the player can still draw today, the last sign, and its rewards.
class HDXManager : public ModelBaseManager {
public:
    static HDXManager* Instance();
    void setView(DivinationListener* view) { m_view = view; }

    // How often the player can draw a sign today.
    int getTimesPerday() const { return m.allowed; }
    int getTimesPerdayUsed() const { return m.used; }
    int getLeftTimes() const { return m.allowed - m.used; }
    int getTimesPerdayVip() const { return m.bought; }
    int getVipTimesMax() const; // how many extra divinations the player's VIP level allows
    int getVipAddFirstLv() const; // the lowest VIP level that allows extra divinations

    // The result of the last divination: the sign on the fortune stick that the player has drawn.
    std::optional<CProto::E_HDX_TYPE> getDivinationRet() const;
    uint64_t getFightFriendGuid() const { return m.signFriend; } // the friend whom the sign names; 0 if there's none
    bool isGoldIcon() const { return m.signIsGold || m.gold != 0; }

    // The rewards that the player hasn't collected yet. One of them can be a title for a friendship, which is left out
    // if the friendship has ended.
    std::vector<CProto::E_HDX_REWARD_TYPE> getAwards() const;
    bool hasAward() const { return !getAwards().empty(); }
    int getRwdGold() const { return m.gold; }
    int getRwdTitleID() const { return m.title; }
    uint64_t getTitleFriendGuid() const { return m.titleFriend; }

    void requestDivination();
    // Uses up the sign that the player has drawn. `accept` only matters if the sign names a friend.
    void requestDivinationUse(bool accept);
    void requestHDXGoldBuy();
    void requestHDXGetReward(CProto::E_HDX_REWARD_TYPE reward, uint64_t friendGuid);
    void showSign(); // shows the current sign again, without an animation
    void parseZQCMD_CSC_HDX_SYNC(const CProto::ZQCMD_CSC_HDX_SYNCSC& sync);
    void parseZQCMD_CSC_HDX_DIVINATION(const CProto::ZQCMD_CSC_HDX_DIVINATIONSC& reply);
    void parseZQCMD_CSC_HDX_DIVINATION_USE(const CProto::ZQCMD_CSC_HDX_DIVINATION_USESC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override { return 0; }
    void ReleaseData() override;

private:
    HDXManager() = default;

    struct Values {
        int used = 0, bought = 0, allowed = 0;
        int sign = -1;
        bool signIsGold = false;
        uint64_t signFriend = 0;
        int resultLock = 0; // while this is above 0, the sign stays on screen after it was used
        int gold = 0, title = 0;
        uint64_t titleFriend = 0;
    } m;
    engine::WeakRef<DivinationListener> m_view;
};

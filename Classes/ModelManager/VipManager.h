#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <memory>
#include <optional>
#include <string>

namespace vip {
class vip_add_info;
class vip_add_list;
class vip_level_charge;
}

// What each VIP level costs and grants. Its table stays after a logout. Nothing in the game uses getVipDesAttCount.
class VipManager : public ModelBaseManager {
public:
    static VipManager* Instance();

    int getVipMaxLevel() const; // 1 without a table
    const vip::vip_level_charge* getvipChargeInfoByLevel(int level) const;
    int getvipChargeValueByLevel(int level) const; // the total that the player must have paid for that level
    std::string getVipChargeTips() const; // how much is missing to the next level
    std::optional<int> getVipChargePercent() const; // of the way to the next level; none if that level has no price

    // Privileges. Entry L - 1 of a record's `vip` is what level L grants.
    const vip::vip_add_info* getvipAddInfoByID(int id) const;
    const vip::vip_add_info* getvipAddInfoByIndex(int index) const;
    int getVipDesAttCount() const;
    int privilege(int id, int level) const; // 0: none

    void showVipDetailView();
    // The buttons of the memberships' screen say that there's nothing to buy here.
    void requestOZhuiyuanPay_normal() { showNoMembership(); }
    void requestSuperHuiyuanPay_normal() { showNoMembership(); }
    void requestSuperHuiyuanPay_forOZhuiyuan() { showNoMembership(); }

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override { }

private:
    VipManager();
    ~VipManager() override;
    void showNoMembership();

    std::unique_ptr<vip::vip_add_list> m_table;
};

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

// What each VIP level costs and grants. A logout doesn't clear this data.
class VipManager : public ModelBaseManager {
public:
    static VipManager* Instance();

    int getVipMaxLevel() const; // 1 if the table is missing
    const vip::vip_level_charge* getvipChargeInfoByLevel(int level) const;
    int getvipChargeValueByLevel(int level) const; // the total that the player must have paid to reach the level
    std::string getVipChargeTips() const; // a text that says how much the player must still pay for the next level
    // The progress towards the next level; no value if that level has no price.
    std::optional<int> getVipChargePercent() const;

    // Privileges. In a record, `vip[L - 1]` is the value for VIP level L.
    const vip::vip_add_info* getvipAddInfoByID(int id) const;
    const vip::vip_add_info* getvipAddInfoByIndex(int index) const;
    int getVipDesAttCount() const;
    int privilege(int id, int level) const; // 0 if the level doesn't have this privilege

    void showVipDetailView();
    // The membership screen's buttons call these functions, which only show a tip, because memberships aren't sold.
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

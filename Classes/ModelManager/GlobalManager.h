#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <map>
#include <memory>
#include <string>

namespace global {
class globallist;
class globalrecord;
}

// Prices, limits and dates of the game that can change without a new client. Every getter has a default, for a table
// that lacks the value.
class GlobalManager : public ModelBaseManager {
public:
    static GlobalManager* Instance();

    const global::globalrecord* getGlobalRecordByID(int id) const; // null: none

    // Prices in gold: an ordinary card, a better card, ten better cards; then one and ten cards of the divine generals
    int getDrawCardCostDi() const { return number(4, 0, 98); }
    int getDrawCardCostTian() const { return number(4, 1, 300); }
    int getDrawCardCostTian10() const { return number(4, 2, 2880); }
    int getGodCardCostTian() const { return number(14, 1, 300); }
    int getGodCardCostTian10() const { return number(14, 2, 2880); }
    const global::globalrecord* getGodGenConfig() const { return record(14); }

    int getRechargeActivityPercent() const { return record(6) ? number(2, 1, 0) : 0; } // older tables have no bonus
    int getLueduoPVPCost() const { return number(3, 0, 1); } // spirit for a robbery
    int getPractiseLimitLv() const { return number(6, 0, 10); }
    int getChatCacheMax() const; // how many messages each channel keeps
    int getVmkExgTickID() const { return number(9, 0, 4446003); } // the tower's ticket
    int getTormavenZhanli(int difficulty) const { return number(10, difficulty, 0); } // the required combat power
    int getDimaiZhanli(int level) const { return number(11, level, 0); }
    float getPetUpgradeSilverRatio() const { return float(number(21, 0, 1)) / 100; } // silver per point of experience
    int getChuangGongUpdateTime() const { return number(23, 0, 5); } // seconds

    struct ExpItem {
        int id;
        int exp;
    };
    ExpItem getExpItemEffect(int kind) const; // 0 to 2
    std::string getNiangMiTimerByIndex(int index) const; // "8:00 to 10:00"; empty past the last one

    // Start and end, as yyyymmddhhmmss; empty: unknown
    struct Dates {
        std::string from, to;
    };
    Dates getHDXLastDate() const { return dates(7); }
    Dates getJianbaoValidDate() const { return dates(20); }
    struct Cost {
        int item = 0, count = 0, gold = 0;
    };
    Cost getJianbaoSpendData() const; // what one appraisal costs, in tokens or in gold
    std::string getJianbaoExchangeDes() const { return description(20, 0); }

    // What members of the publisher get: more silver in percent, and gift boxes, by item id (0: none)
    struct GiftBoxes {
        int first = 0, second = 0;
    };
    int getHuiyuanSilverAdd() const { return number(12, 0, 12); }
    int getHuiyuanLoginSilverAdd() const { return number(12, 2, 0); }
    int getSuperHuiyuanSilverAdd() const { return number(12, 4, 0); }
    int getSuperHuiyuanLoginSilverAdd() const { return number(12, 6, 0); }
    GiftBoxes getHuiyuanGiftBox() const { return { number(12, 1, 0), number(12, 3, 0) }; }
    GiftBoxes getSuperHuiyuanGiftBox() const { return { number(12, 5, 0), number(12, 7, 0) }; }
    int getHuiyuanTequanDescLen() const;
    std::string getHuiyuanTequanDesc(int line) const { return description(12, line); }

    int getAddBtnFlag(int button) const; // 1: an entry of the home screen's list is marked as recommended

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    GlobalManager();
    ~GlobalManager() override;
    const global::globalrecord* record(int position) const; // null past the end
    int number(int position, int index, int fallback) const;
    std::string text(int position, int index) const;
    std::string description(int position, int index) const;
    Dates dates(int position) const;

    std::unique_ptr<global::globallist> m_table;
    std::map<int, int> m_buttonFlags;
};

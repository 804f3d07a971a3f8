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

    const global::globalrecord* getGlobalRecordByID(int id) const; // null if there's none

    // Prices in gold. Di is an ordinary card, Tian a better one, and GodCard a card of the divine generals. Names with
    // a 10 are for ten cards.
    int getDrawCardCostDi() const { return number(4, 0, 98); }
    int getDrawCardCostTian() const { return number(4, 1, 300); }
    int getDrawCardCostTian10() const { return number(4, 2, 2880); }
    int getGodCardCostTian() const { return number(14, 1, 300); }
    int getGodCardCostTian10() const { return number(14, 2, 2880); }
    const global::globalrecord* getGodGenConfig() const { return record(14); }

    // The extra gold, in percent, for players who buy gold. Older tables have no such bonus.
    int getRechargeActivityPercent() const { return record(6) ? number(2, 1, 0) : 0; }
    int getLueduoPVPCost() const { return number(3, 0, 1); } // the spirit that a robbery costs
    int getPractiseLimitLv() const { return number(6, 0, 10); }
    int getChatCacheMax() const { return positive(8, 1, 50); } // how many messages are kept in each channel of the chat
    // The id of the ticket with which the player pays in the tower's exchange.
    int getVmkExgTickID() const { return number(9, 0, 4446003); }
    // The combat power that is required for a fight in the trial cave (Tormaven) or the earth veins (Dimai).
    int getTormavenZhanli(int difficulty) const { return number(10, difficulty, 0); }
    int getDimaiZhanli(int level) const { return number(11, level, 0); }
    // The silver that a pet's upgrade costs per point of experience.
    float getPetUpgradeSilverRatio() const { return float(number(21, 0, 1)) / 100; }
    // The seconds between two requests for the state of the boss challenge.
    int getChuangGongUpdateTime() const { return positive(23, 0, 5); }

    struct ExpItem {
        int id;
        int exp;
    };
    ExpItem getExpItemEffect(int kind) const; // `kind` is 0 to 2, one for each item that gives experience
    // The hours of one of the day's honey events, such as "8:00 to 10:00". Empty if the index is too high.
    std::string getNiangMiTimerByIndex(int index) const;

    // The start and end of an event, as yyyymmddhhmmss. Empty if they're unknown.
    struct Dates {
        std::string from, to;
    };
    Dates getHDXLastDate() const { return dates(7); }
    Dates getJianbaoValidDate() const { return dates(20); }
    struct Cost {
        int item = 0, count = 0, gold = 0;
    };
    Cost getJianbaoSpendData() const; // the price of one appraisal, in tokens or in gold
    std::string getJianbaoExchangeDes() const { return description(20, 0); }

    // The rewards for members of the publisher's club: extra silver in percent, and the item ids of gift boxes (0: no
    // box).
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

    int getAddBtnFlag(int button) const; // 1 if the button in the home screen's list is marked as recommended

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    GlobalManager();
    ~GlobalManager() override;
    const global::globalrecord* record(int position) const; // null if the table has fewer rows
    int number(int position, int index, int fallback) const;
    int positive(
        int position, int index, int fallback) const; // like `number`, but also returns `fallback` for a value below 1
    std::string text(int position, int index) const;
    std::string description(int position, int index) const;
    Dates dates(int position) const;

    std::unique_ptr<global::globallist> m_table;
    std::map<int, int> m_buttonFlags;
};

#pragma once

#include "ModelManager/ModelBaseManager.h"
#include "ModelManager/things/ContentKinds.h"

#include <string>
#include <vector>

namespace CProto {
struct ZQCMD_EXCHANGE_INFOSC;
struct ZQCMD_EXCHANGESC;
}

// One slot of an exchange: the thing that the player gives, and the number that's needed.
struct ExchangeMaterialInfo {
    Thing thing; // the thing's id is -1 until the player has chosen it
    int needed = 0;
    bool isChoice = false; // true if the player can give anything that has this `quality`
    int quality = 0;
    std::string description; // shown instead of the thing's name until the player has chosen

    bool isMet() const { return thing.id >= 0 && thing.owned() >= needed; }
};

// The limited-time exchange: the server's offers, how often each can still be used, and what the player has chosen to
// give.
class ExchangeManager : public ModelBaseManager {
public:
    struct Offer {
        int index = 0; // identifies the offer in the table
        int timesLeft = 0;
        std::vector<ExchangeMaterialInfo> materials; // at most six
    };

    static ExchangeManager* Instance();

    const std::vector<Offer>& offers() const { return m.offers; } // leaves out offers that the table doesn't have
    // The dates of the exchange as "start-end". Null until the server has sent the list.
    const std::string* period() const { return m.isOpen ? &m.period : nullptr; }
    void setExcheItemId(int row, int slot, int id);

    void requestExchangeList(); // also drops the previous list
    void requestExchange(int row);
    void parseZQCMD_EXCHANGE_INFO(const CProto::ZQCMD_EXCHANGE_INFOSC& reply);
    void parseZQCMD_EXCHANGE(const CProto::ZQCMD_EXCHANGESC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override { return 0; }
    void ReleaseData() override { m = {}; }

private:
    ExchangeManager() = default;

    struct List {
        bool isOpen = false;
        std::string period;
        std::vector<Offer> offers;
    };
    List m;
};

#pragma once

#include "ModelManager/ModelBaseManager.h"
#include "ModelManager/things/ContentKinds.h"

#include <string>
#include <vector>

namespace CProto {
struct ZQCMD_EXCHANGE_INFOSC;
struct ZQCMD_EXCHANGESC;
}

// What an exchange takes, slot by slot.
struct ExchangeMaterialInfo {
    Thing thing; // its id is -1 until the player has chosen
    int needed = 0;
    bool isChoice = false; // the player chooses any thing of this quality
    int quality = 0;
    std::string description; // shown instead of the thing's name until the player has chosen

    bool isMet() const { return thing.id >= 0 && thing.owned() >= needed; }
};

// The limited-time exchange: which trades the server offers and how often, and what the player has chosen to give.
class ExchangeManager : public ModelBaseManager {
public:
    struct Offer {
        int index = 0; // the offer's key in the table
        int timesLeft = 0;
        std::vector<ExchangeMaterialInfo> materials; // at most six
    };

    static ExchangeManager* Instance();

    const std::vector<Offer>& offers() const { return m.offers; } // without those that the table lacks
    const std::string* period() const { return m.isOpen ? &m.period : nullptr; } // "start-end"; null until a list came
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

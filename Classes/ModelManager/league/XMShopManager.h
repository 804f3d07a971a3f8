#pragma once

#include "ModelManager/Countdown.h"
#include "network/protocol/LeagueBuildingMessages.h"

#include <array>
#include <vector>

// The league's store, which has two lists of goods. Each list is a tab of the view CommonListView.
struct XMShopManager {
    // In the order of the popup's rows, which is the reverse of the server's order.
    using Stock = std::vector<CProto::stLeagueStoreItem>;

    static XMShopManager* Instance();

    const Stock& shown() const { return stocks[size_t(type)]; }
    void refresh(); // updates the selection popup, if it's open
    void ReleaseData() { *this = {}; }

    std::array<Stock, 2> stocks; // the index is an eLeagueStoreType
    CProto::eLeagueStoreType type = {}; // the list in the open tab
    Countdown renewal { 10 }; // until the second list gets new offers
};

#pragma once

#include "network/protocol/LeagueBuildingMessages.h"

#include <array>
#include <vector>

// The league's store, whose two lists are shown in the selection popup.
struct XMShopManager {
    using Stock = std::vector<CProto::stLeagueStoreItem>; // in the order of the rows: the server's last entry first

    static XMShopManager* Instance();

    const Stock& shown() const { return stocks[size_t(type)]; }
    void refresh(); // updates the selection popup, if it's open
    void ReleaseData() { *this = {}; }

    std::array<Stock, 2> stocks; // by type
    CProto::eLeagueStoreType type = {}; // the list of the open tab
    CProto::eLeagueStoreType exchangedIn = {}; // the list of the last exchange, whose reply names only the entry
    int secondsToRenewal = 10;
};

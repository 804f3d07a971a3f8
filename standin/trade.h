/*
 * Holds the price list from which trade.cpp stocks the mystic merchant and reads both the goods
 * and the price of a purchase. An offer's position in the array serves as its id there, so the
 * order matters.
 */
#pragma once

#include "standin/goods.h"

namespace standin {

// The mystic merchant's offers. Each time he restocks, he shows the next eight of them.
struct MysticOffer {
    Amount goods, price;
};
// Prices must be in silver, gold or crystal, because restock() looks up the currency with at().
// With these 17 entries, the third stock has offer 16 and then 0 to 6.
inline constexpr MysticOffer kMysticOffers[] = {
    { { Kind::Item, 10, 4446001 }, { Kind::Silver, 12'000 } },
    { { Kind::Item, 5, 4411001 }, { Kind::Silver, 4'000 } },
    { { Kind::Item, 2, 4420050 }, { Kind::Crystal, 120 } },
    { { Kind::Equipment, 1, 1000341 }, { Kind::Gold, 480 } },
    { { Kind::Soul, 5, 16 }, { Kind::Crystal, 90 } },
    { { Kind::Soul, 3, 121 }, { Kind::Gold, 150 } },
    { { Kind::Skill, 1, 20 }, { Kind::Gold, 200 } },
    { { Kind::General, 1, 84 }, { Kind::Crystal, 2'400 } },
    { { Kind::Item, 3, 4445003 }, { Kind::Silver, 20'000 } },
    { { Kind::Item, 1, 4415002 }, { Kind::Crystal, 150 } },
    { { Kind::Soul, 5, 17 }, { Kind::Crystal, 90 } },
    { { Kind::Item, 2, 4448001 }, { Kind::Silver, 9'000 } },
    { { Kind::Item, 1, 4445005 }, { Kind::Crystal, 40 } },
    { { Kind::Soul, 3, 103 }, { Kind::Gold, 150 } },
    { { Kind::Item, 10, 4442001 }, { Kind::Silver, 10'000 } },
    { { Kind::General, 1, 17 }, { Kind::Crystal, 1'200 } },
    { { Kind::Item, 2, 4447003 }, { Kind::Gold, 80 } },
};

}
